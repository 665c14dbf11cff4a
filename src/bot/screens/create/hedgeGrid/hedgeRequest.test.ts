import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import {
  type Hedge,
  type HedgeLeg,
  hedgeOf,
  hedgeRequest,
  investedIn,
  legWishOf,
  roomFor,
} from './hedgeRequest';
import { hedgeSummary } from './hedgeSummary';

const symbol = pairForTests('BTC.PERP/USDT');
const legOf = (tab: 'long' | 'short', invest: string) => ({
  tab,
  isOwn: true,
  range: { bottom: '40000', top: '80000', row: '20' },
  gridType: 'geometric',
  leverage: 3,
  invest,
});
const hedge: Hedge = { long: legOf('long', '100'), short: legOf('short', '50'), extraMargin: '25' };

test('a hedge ends at a part of its investment, as every bot does', () => {
  const stopLoss = { stop_type: GridStopType.profit_ratio, price: '-0.1' };
  const gridProParam = hedgeRequest('future_hedge_grid', { ...hedge, stopLoss }, symbol);
  expect(gridProParam).toMatchObject({ loss_stop: '-0.1', loss_stop_type: 'profit_ratio' });
  const { rows } = hedgeSummary({ gridProParam }, symbol, { liquidation: undefined, warning: '' });
  expect(rows).toContainEqual(expect.objectContaining({ value: expect.stringContaining('-10%') }));
});

test.each<[string, Hedge]>([
  ['both grids', hedge],
  ['a rising grid alone', { long: hedge.long, extraMargin: '' }],
])('a hedge that is created again has %s, and no stops', (_, chosen) => {
  const stopLoss = { stop_type: GridStopType.price, price: '30000' };
  const sent = hedgeRequest('future_hedge_grid', { ...chosen, stopLoss }, symbol);
  expect(sent).toMatchObject({ loss_stop: '30000' });
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_hedge_grid',
    base: symbol.base,
    quote: symbol.quote,
    // What is sent as an amount is recorded as one.
    hm_order_data: { ...sent, extra_margin: chosen.extraMargin },
  });
  expect(hedgeOf(order)).toEqual({ short: undefined, ...chosen });
  // Of somebody else's bot the money stays behind.
  const shared = hedgeOf(order && { ...order, isPublished: true });
  expect(shared).toMatchObject({ long: { ...hedge.long, invest: '' }, extraMargin: '' });
  // What was typed before the form opened is spread as there.
  const sums = chosen.short ? ['200', '100', '50'] : ['350', undefined, ''];
  const { long, short, extraMargin } = hedgeOf(order && { ...order, isPublished: true }, '350');
  expect([long?.invest, short?.invest, extraMargin]).toEqual(sums);
});

test('what a grid may take is what the other one and the margin leave', () => {
  expect(investedIn(hedge).toFixed()).toBe('175');
  expect(investedIn(hedge, 'long').toFixed()).toBe('75');
  // Of what both may take together, the margin takes nothing.
  expect(roomFor('long', hedge, '120')?.toFixed()).toBe('70');
  expect(roomFor('short', hedge, '90')?.toFixed()).toBe('0');
  expect(roomFor('short', hedge)).toBeUndefined();
});

const moved = { range: { bottom: '41000', top: '81000', row: '21' }, leverage: 4, suggestion: 'balanced 4' };
test.each<[string, Partial<HedgeLeg>, Partial<HedgeLeg>, boolean]>([
  ['a suggestion that was made anew', { isOwn: false, risk: 'balanced' }, moved, true],
  ['a bolder one', { isOwn: false, risk: 'balanced' }, { ...moved, risk: 'aggressive' }, false],
  ['more money', { isOwn: false }, { invest: '200' }, false],
  ['another range of one’s own', {}, moved, false],
  ['a suggestion that was looked at before', {}, { suggestion: 'balanced 4' }, true],
])('a grid of a hedge is known as the same, or not: %s', (_, first, next, isSame) => {
  const leg = { ...legOf('long', '100'), ...first };
  expect(fingerprintOf(legWishOf({ ...leg, ...next })) === fingerprintOf(legWishOf(leg))).toBe(isSame);
});
