import { beforeEach, expect, test, vi } from 'vitest';
import { day } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { yearlyOfOrders } from './cycleReturn';

const now = Date.UTC(2026, 0, 1);
beforeEach(() => {
  vi.useFakeTimers({ now, toFake: ['Date'] });
});

/** An order that holds USDT only, and ends now. */
const order = (investment: string, profit: number, days: number): DualAutoBotOrder => ({
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  currency_precision: 2,
  strategy_state: 'running',
  hold_base_amount: '0',
  hold_currency_amount: String(Number(investment) + profit),
  auto_static: { investment },
  create_time: now - days * day,
  current_invest: {
    client_dual_id: '7',
    base: 'BTC',
    currency: 'USDT',
    dual_type: 'DUAL_CURRENCY',
    product_id: '1',
    strike: '100',
    create_time: now - day,
    expire_time: now,
    base_profit: '0',
    base_settle_ratio: '0',
    currency_settle_ratio: '0',
    dual_filled: '0',
    currency_filled: '0',
    investment_state: 'FILLED',
    settlement_state: 'UNSETTLED',
  },
});

test('the yearly return of several orders is weighted by their amounts and durations', () => {
  // A profit of 12 for 1,000 over 36.5 days and 2,000 over 73 days. The price of 100 has no effect, as the orders hold no BTC.
  const orders = [order('1000', 10, 36.5), order('2000', 2, 73)];
  expect(yearlyOfOrders(orders, '100')).toBeCloseTo((12 * 365) / (1000 * 36.5 + 2000 * 73), 10);
  // Without orders, or without a known investment.
  expect(yearlyOfOrders([], '100')).toBeNaN();
  expect(yearlyOfOrders([{ ...orders[0]!, auto_static: undefined }], '100')).toBeNaN();
});
