/*
 * Mounts the sales overview with one filled figure and checks how its change since yesterday is
 * written, coloured and marked with an arrow.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import { appConfig } from '@/configs'
import SaleSituation from './sale-situation.vue'

const { primaryColor, redColor } = appConfig
/**
 * The DOM reports colours as rgb, while the configuration has them in hex: '#ff8000' becomes
 * 'rgb(255, 128, 0)'.
 */
const rgb = (hex: string) => `rgb(${[1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16)).join(', ')})`

// Only a change below zero takes the primary colour. Zero and a missing value show no arrow, and a
// third part after the unit is left out.
test.each([
  ['-12.5/%', '-12.5%', primaryColor, 1],
  ['3.2/%/旧', '3.2%', redColor, 1],
  ['0.00/%', '0.00%', redColor, 0],
  ['', '-', redColor, 0],
])('the change "%s" since yesterday', (yesterdaySales, text, color, arrows) => {
  const data = {
    sales: '8.98',
    yesterdaySales,
    salesVolume: '',
    yesterdaySalesVolume: '',
    profit: '',
    yesterdayProfit: '',
    profitRate: '',
    yesterdayProfitRate: '',
  }
  const view = mountInPage(SaleSituation, {
    props: { figures: { data, loaded: true, loading: false, reload: async () => {} } },
  })
  expect(view.findAll('.figure').map((figure) => figure.text())).toEqual(['8.98', '-', '-', '-'])
  // `get` takes the first match, which is the trend of the sales.
  const trend = view.get('.trend > span')
  expect([trend.text(), (trend.element as HTMLElement).style.color, trend.findAll('.base-icon').length]).toEqual([
    text,
    rgb(color),
    arrows,
  ])
})
