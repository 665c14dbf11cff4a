/*
 * Checks which amounts the margin form rejects, with which text, and when it makes room for the
 * stop-loss. The limits are the same for both directions, so differing results come from the
 * direction alone.
 */
import { beforeEach, expect, test } from 'vitest';
import { gridOf } from '@/bot/futuresGrid/gridsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { checkMarginAmount, stopLossRow } from './marginForm';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/**
 * The available amount has more decimals than `precision`, which matters for the withdrawal of the
 * maximum below.
 */
const deposit = { isDeposit: true, avail: '10.129', unit: 'USDT', precision: 2, minAmount: 1 };
const withdrawal = { ...deposit, isDeposit: false };

// The texts aren't loaded, so their ids are shown.
test.each([
  ['an empty field, without an error text', deposit, '', ''],
  ['a negative amount', deposit, '-5', 'please_input_dw_margin'],
  ['a deposit below the minimum', deposit, '0.5', 'grid_futures_min_deposite_error'],
  ['a deposit above the maximum', deposit, '11', 'grid_margin_deposit_not_enough'],
  ['a withdrawal above the maximum', withdrawal, '11', 'grid_margin_withdrawn_not_enough'],
])('rejects %s', (_what, form, amount, errorMessage) =>
  expect(checkMarginAmount({ ...form, amount })).toEqual({ result: false, errorMessage }),
);

// The limit itself is allowed, and its third decimal doesn't lead to a rejection.
test('accepts a withdrawal of the maximum', () =>
  expect(checkMarginAmount({ ...withdrawal, amount: '10.129' })).toEqual({ result: true, errorMessage: '' }));

test('shows the stop-loss only for withdrawals', () => {
  // Only the upper limit price is set, so the height is that of one row, 18.
  const grid = gridOf({ loss_stop_type: 'price_limit', loss_stop_limit_high_price: 5 });
  const [isDeposit, isWithdrawal] = [true, false];
  expect(stopLossRow(grid, isDeposit).showStopLoss).toBe(false);
  expect(stopLossRow(grid, isWithdrawal)).toEqual({ showStopLoss: true, stopLossHeight: 18 });
  // 36 pixels for the lower stop-loss, and 18 for the upper one.
  expect(stopLossRow(gridOf({ loss_stop: 5, loss_stop_high: 9 }), isWithdrawal).stopLossHeight).toBe(36 + 18);
});
