import { afterAll, expect, test } from 'vitest';
import { syncServerTime } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { averagePriceOf } from './averagePrice';
import { getDualOrderInvestInfo } from './orderInfo';
import { phaseOf, pollIntervalOfOrder } from './orderPhase';
import type { DualOrderRecord } from './orderTerms';
import { payoutAtPrice } from './payoutAtPrice';

afterAll(() => syncServerTime(Date.now()));

const end = Date.UTC(2026, 4, 6, 8);
const running: DualOrderRecord = {
  client_dual_id: '1',
  base: 'BTC',
  currency: 'USDT',
  dual_type: 'DUAL_CURRENCY',
  product_id: 'p',
  strike: '50',
  create_time: end - 24 * hour,
  expire_time: end,
  base_profit: '0.02',
  base_settle_ratio: '0.02',
  currency_settle_ratio: '0.02',
  dual_filled: '2',
  currency_filled: '100',
  base_settlement: '0',
  currency_settlement: '0',
  investment_state: 'FILLED',
  settlement_state: 'UNSETTLED',
};
const trialMoney = { activity_id: '1', activity_type: 'trial', expire_span_time: 24 * hour };
const settled = { settlement_state: 'SETTLED', currency_settlement: '102' } as const;

// Hours are counted from the end of the term.
test.each<[string, Partial<DualOrderRecord>, number, number | undefined]>([
  // For the first three minutes, orders are polled more often, as most are filled by then.
  ['placing', { investment_state: 'SUBMITTED' }, -23.99, 5000],
  ['placing', { investment_state: 'PARTIAL_FILLED' }, -20, minute],
  ['cancelled', { investment_state: 'CANCELLED', dual_filled: '0' }, -1, undefined],
  // Partly filled before it was cancelled.
  ['running', { investment_state: 'CANCELLED' }, -1, minute],
  ['ready', { ...settled, investment_state: 'CANCELLED' }, 1, minute],
  ['running', {}, -1, minute],
  ['settling', {}, 0, minute],
  // The coin of the payout isn't reported yet.
  ['settling', { settlement_state: 'SETTLED' }, 1, minute],
  ['ready', settled, 1, minute],
  // An unknown payout doesn't prevent collecting it.
  ['ready', { ...settled, base_settlement: undefined, currency_settlement: undefined }, 1, minute],
  // The profit of trial money must be collected within 24 hours.
  ['ready', { ...settled, extra: trialMoney }, 23, minute],
  ['lapsed', { ...settled, extra: trialMoney }, 24, undefined],
  ['collected', { ...settled, settlement_state: 'PAID' }, 1, undefined],
  ['unknown', { investment_state: 'unknown' }, -1, minute],
  ['unknown', { settlement_state: 'unknown' }, 1, minute],
  ['redeemedEarly', { redeem_state: 'REDEEMED', settlement_state: 'SETTLED' }, -1, undefined],
])('an investment is %s with %o at hour %d, and polled every %s ms', (phase, change, hours, pollInterval) => {
  syncServerTime(end + hours * hour);
  const order = { ...running, ...change };
  expect(phaseOf(order)).toBe(phase);
  expect(pollIntervalOfOrder(order)).toBe(pollInterval);
});

// At a price of 60, above the strike price of 50, the 100 USDT are paid back with 2%.
test.each<[DualOrderRecord['investment_state'], string]>([
  // The record contains only the amount filled so far.
  ['PARTIAL_FILLED', 'NaN'],
  ['FILLED', '100'],
  ['CANCELLED', '100'],
])('the invested amount of a %s order is %s', (investment_state, invested) => {
  const order = { ...running, investment_state };
  expect(getDualOrderInvestInfo(order).value).toBe(invested);
  expect(payoutAtPrice(order, '60')?.amount).toBe(invested === 'NaN' ? 'NaN' : '102');
});

// DUAL_CURRENCY invests USDT, converted at or below the strike price of 50. DUAL_BASE invests BTC, converted at or above it.
test.each([
  ['DUAL_CURRENCY', '49', 'BTC'],
  ['DUAL_CURRENCY', '50', 'BTC'],
  ['DUAL_CURRENCY', '50.1', 'USDT'],
  ['DUAL_BASE', '49.9', 'BTC'],
  ['DUAL_BASE', '50', 'USDT'],
] as const)('%s settled at %s pays out %s', (dual_type, price, coin) => {
  expect(payoutAtPrice({ ...running, dual_type, base_filled: '2' }, price)?.coin).toBe(coin);
});

// The first two convert 100 USDT to 2.04 BTC. The price has as many decimals as the settlement price, or 8 if that has none.
test.each<[Partial<DualOrderRecord>, string | undefined]>([
  [{ base_settlement: '2.04', delivery_price: '40.55' }, '49.01'],
  [{ base_settlement: '2.04', delivery_price: '40' }, '49.01960784'],
  // The 100 USDT are paid back with interest, without a conversion.
  [{ currency_settlement: '102', delivery_price: '60.1' }, undefined],
  // 2 BTC are sold for 102 USDT.
  [{ dual_type: 'DUAL_BASE', base_filled: '2', currency_settlement: '102', delivery_price: '60.1' }, '51'],
  // Without an invested amount, there is no price.
  [{ dual_type: 'DUAL_BASE', base_filled: '0', currency_settlement: '102' }, undefined],
])('the average price of coins converted by %o is %s', (change, price) => {
  expect(averagePriceOf({ ...running, ...change })).toBe(price);
});
