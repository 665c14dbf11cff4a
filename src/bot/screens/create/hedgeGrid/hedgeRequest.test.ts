import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import {
  type Hedge,
  hedgeDraftFrom,
  type HedgeLeg,
  hedgeRequest,
  legDedupeKeyOf,
  remainingLimitFor,
  totalInvestmentOf,
} from './hedgeRequest';
import { hedgeSummary } from './hedgeSummary';

const symbol = pairForTests('BTC.PERP/USDT');
const legOf = (tab: 'long' | 'short', invest: string) => ({
  tab,
  isCustom: true,
  range: { bottom: '40000', top: '80000', row: '20' },
  gridType: 'geometric',
  leverage: 3,
  invest,
});
/** A hedge bot runs a long and a short grid on one pair, which share the extra margin. */
const hedge: Hedge = { long: legOf('long', '100'), short: legOf('short', '50'), extraMargin: '25' };

test('sends a profit-based stop-loss as a ratio of the investment', () => {
  const stopLoss = { stop_type: GridStopType.profit_ratio, price: '-0.1' };
  const gridProParam = hedgeRequest('future_hedge_grid', { ...hedge, stopLoss }, symbol);
  expect(gridProParam).toMatchObject({ loss_stop: '-0.1', loss_stop_type: 'profit_ratio' });
  const { rows } = hedgeSummary({ gridProParam }, symbol, { liquidation: undefined, warning: '' });
  expect(rows).toContainEqual(expect.objectContaining({ value: expect.stringContaining('-10%') }));
});

test.each<[string, Hedge]>([
  ['both grids', hedge],
  ['only a long grid', { long: hedge.long, extraMargin: '' }],
])('a hedge that is created again has %s, without stops', (_, selectedHedge) => {
  const stopLoss = { stop_type: GridStopType.price, price: '30000' };
  const sent = hedgeRequest('future_hedge_grid', { ...selectedHedge, stopLoss }, symbol);
  expect(sent).toMatchObject({ loss_stop: '30000' });
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_hedge_grid',
    base: symbol.base,
    quote: symbol.quote,
    // The request and the record have different names for the margin.
    hm_order_data: { ...sent, extra_margin: selectedHedge.extraMargin },
  });
  expect(hedgeDraftFrom(order)).toEqual({ short: undefined, ...selectedHedge });
  // The investment of another user's bot isn't copied.
  const publishedDraft = hedgeDraftFrom(order && { ...order, isPublished: true });
  expect(publishedDraft).toMatchObject({ long: { ...hedge.long, invest: '' }, extraMargin: '' });
  // An investment that was entered before is split in the same ratio.
  const expectedAmounts = selectedHedge.short ? ['200', '100', '50'] : ['350', undefined, ''];
  const { long, short, extraMargin } = hedgeDraftFrom(order && { ...order, isPublished: true }, '350');
  expect([long?.invest, short?.invest, extraMargin]).toEqual(expectedAmounts);
});

test('calculates the remaining balance and limit of one grid', () => {
  expect(totalInvestmentOf(hedge).toFixed()).toBe('175');
  // Everything except the long grid: 50 + 25.
  expect(totalInvestmentOf(hedge, { without: 'long' }).toFixed()).toBe('75');
  // The total limit excludes the margin: 120 - 50.
  expect(remainingLimitFor('long', hedge, '120')?.toFixed()).toBe('70');
  // The long grid exceeds this limit already: 90 - 100.
  expect(remainingLimitFor('short', hedge, '90')?.toFixed()).toBe('0');
  expect(remainingLimitFor('short', hedge)).toBeUndefined();
});

const updatedSuggestion = {
  range: { bottom: '41000', top: '81000', row: '21' },
  leverage: 4,
  suggestion: 'balanced 4',
};
// Retries must have the same intent. It contains the settings of a custom range, but only the risk of a suggested one.
test.each<[string, Partial<HedgeLeg>, Partial<HedgeLeg>, boolean]>([
  ['an updated suggestion', { isCustom: false, risk: 'balanced' }, updatedSuggestion, true],
  [
    'a suggestion with a higher risk',
    { isCustom: false, risk: 'balanced' },
    { ...updatedSuggestion, risk: 'aggressive' },
    false,
  ],
  ['a higher investment', { isCustom: false }, { invest: '200' }, false],
  ['another custom range', {}, updatedSuggestion, false],
  ['a custom range, after a suggestion was selected', {}, { suggestion: 'balanced 4' }, true],
])('compares a grid with a retry that has %s', (_, initialSettings, next, isSame) => {
  const leg = { ...legOf('long', '100'), ...initialSettings };
  expect(fingerprintOf(legDedupeKeyOf({ ...leg, ...next })) === fingerprintOf(legDedupeKeyOf(leg))).toBe(
    isSame,
  );
});
