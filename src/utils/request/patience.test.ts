/*
 * Compares the times of loads and changes outside a save and during one.
 */
import { expect, test } from 'vitest'
import { beforeSaving, patience, writing } from './patience'

test('only loads are given up early, and only as long as a save waits for them', async () => {
  const times = () => [patience(false), patience(true), writing(() => patience(true))]
  expect(times()).toEqual([120_000, 30_000, 120_000])
  expect(await beforeSaving(async () => times())).toEqual([10_000, 10_000, 120_000])
  // A failed load must lower the counter, too, or later loads would stay short.
  await expect(beforeSaving(() => Promise.reject(new Error('no answer')))).rejects.toThrow()
  expect(times()).toEqual([120_000, 30_000, 120_000])
})
