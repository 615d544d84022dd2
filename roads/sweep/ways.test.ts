/*
 * Registers one sweep over pages whose template has `<detail-page`, compared with `ways`.
 */
import { leadOn } from './ways'

leadOn('whatever the page of a record leads to is there', /<detail-page/, '', 'ways')
