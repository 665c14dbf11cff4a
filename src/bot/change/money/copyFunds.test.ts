/*
 * Tests the funds of copies: first the calculated investment of a copy bot from plain records,
 * then transfers into a copied grid and out of a copied portfolio on the test exchange. The
 * transfer tests open a leader's bot or take an existing one, hide its settings, move money in the
 * copy and close it at the end.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { firstOf, olderGrid } from '@/bot/change/changesForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { copyForTests } from '@/bot/change/publish/publishForTests';
import { createOrder } from '@/bot/create/createOrder';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { transferableFundsOf } from './transferableFundsOf';
import { done, move } from './transfersForTests';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

// The rows add up as 300 + 600 = 900 and 0 + 600 = 600, but the last one stays at 300: its 20 free
// are already part of the 300.
test.each([
  ['FIX_AMOUNT', 300, 600, 900],
  ['FIX_RATIO', 0, 600, 600],
  // With FIX_AMOUNT, free funds wait for the leader's next strategy. With FIX_RATIO, running strategies already include them.
  ['FIX_RATIO', 300, 20, 300],
])(
  'a copy by %s with %d in strategies and %d free has an investment of %d',
  (follow_type, atWork, free, invested) => {
    // The record has no `group_info`, so the investment is calculated from the two amounts instead
    // of being read from there.
    const copy = convertToExchangeOrder({
      hm_order_id: '1',
      hm_order_type: 'copy_bot',
      copy_type: 'copy_trade',
      copy_from: '2',
      hm_order_data: {
        follow_type,
        running_order_quote_investment: atWork,
        usable_quote_amount: free,
      },
    });
    // `Number` is needed because the investment can be a text or a number. If the record can't be
    // converted, the result is NaN and the test fails.
    expect(Number(copy && transferableFundsOf(copy)?.invested)).toBe(invested);
  },
);

test('adding funds to a copy keeps the range that its leader hides', async () => {
  // Opens the leader's grid when called without `copyFrom`, and a copy of it otherwise, both with
  // the same parameters.
  const open = async (copyFrom?: string) => {
    const gridProParam = { type: 'gridV4', ...olderGrid };
    const { orderId } = await firstValueFrom(createOrder({ gridProParam, copyFrom, copyType: 'copy_trade' }));
    return firstOf('gridV4', ({ id }) => id === orderId);
  };
  const leader = await open();
  const named = { hm_order_id: leader.id, hm_order_type: leader.orderType };
  // Only the response has these two fields, not the request.
  const {
    shared_id: _id,
    enable_share_ratio: _,
    ...settings
  } = await firstValueFrom(GridV4FuturesShareRatio.getOrderShareInfo(leader.id, leader.orderType));
  // Has to happen before the copy is opened, since the test needs a copy whose record lacks the
  // range from the start.
  await firstValueFrom(
    GridV4FuturesShareRatio.submitOrderShareInfo({ ...settings, ...named, parameter_hidden: true }),
  );
  const copy = await open(leader.id);
  // The copy's record doesn't contain the range.
  expect(runningGridOf(copy)).toMatchObject({ high: Number.NaN, number: Number.NaN });
  expect(await move(copy, 'in', '100')).toEqual(done);
  for (const bot of [copy, leader]) await firstValueFrom(cancelOrderObservable(bot));
});

test('withdraws money from a copied portfolio whose leader hides its shares', async () => {
  const copy = await copyForTests(await firstOf('smart_rebalance'), { amount: '800', isHidden: true });
  // The maximum depends on the shares, so only the server knows it.
  expect(transferableFundsOf(copy)).not.toHaveProperty('requestMax');
  // Read before the transfer, as the test checks the difference. With a precision of 0, the
  // balance may deviate by less than 0.5 from the expected 50 more.
  const before = await availableUsdt();
  expect(await move(copy, 'out', '50')).toEqual(done);
  // The bot sells coins for it.
  expect(await availableUsdt()).toBeCloseTo(before + 50, 0);
  await cancelSingleOrder(copy);
});
