import { EMPTY, firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { postChange } from '@/bot/change/changeBot';
import {
  runningBots,
  firstOf,
  latestOf,
  isTrading,
  olderGrid,
  withoutWaiting,
} from '@/bot/change/changesForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { copyForTests } from '@/bot/change/publish/publishForTests';
import type { TransferResult } from '@/bot/change/transferOfBot';
import { executeOrder } from '@/bot/copy/orderActions';
import { createOrder } from '@/bot/create/createOrder';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { OutdatedError } from '@/change/checks';
import * as alerts from '@/component/alert/AlertOb';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { randomId } from '@/platform/proof/randomId';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { arbitrageFunds } from './arbitrageFunds';
import { calcLiquidatePriceAfterMargin } from './arbitrageMargin';
import { perpetualOf } from './perpetualOf';
import { transferableFundsOf } from './transferableFundsOf';
import * as transferAssets from './transferAssets';
import { transferFunds } from './transferFunds';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const move = (
  bot: ExchangeOrder,
  direction: 'in' | 'out',
  amount: string,
  money = transferableFundsOf(bot),
) => {
  if (!money) throw new Error('Its money can not move');
  return transferFunds(bot, money, { direction, amount }, { onAccepted: () => {}, onOutcome: () => {} });
};

const done: { status: string; reply: TransferResult } = { status: 'accepted', reply: { state: 'done' } };

/** Adds margin. Returns the new liquidation price, and the one that the sheet predicts. */
const liquidationAfterAdding = async (bot: ExchangeOrder) => {
  const before = perpetualOf(bot);
  if (!before || !('swapPosition' in before)) throw new Error('It holds no perpetual');
  const predicted = calcLiquidatePriceAfterMargin(before, new SafeDecimal(before.swapInitMargin).plus(50));
  expect(await move(bot, 'in', '50')).toEqual(done);
  const price = Number(perpetualOf(await latestOf(bot))?.liquidatedPrice);
  return { price, predicted: Number(predicted) };
};

test('added margin moves the liquidation price as the sheet predicts', async () => {
  const { price, predicted } = await liquidationAfterAdding(await firstOf('futures_smart_trade'));
  expect(price).toBeGreaterThan(0);
  expect(price).toBeCloseTo(predicted, 0);
});

// Type of the bot, and whether withdrawals are tested, too.
test.each([
  ['grid_v5', false],
  ['martingale', true],
  ['futures_martingale', true],
  ['smart_rebalance', true],
  ['copy_bot', true],
  ['smart_copy', true],
  ['futures_smart_trade', true],
  ['fsa', false],
  ['cm_fsa', false],
])('%s: additions are taken from the account, withdrawals are paid to it', async (type, canReturn) => {
  const bot = await firstOf(
    type,
    (one) => one.quote === 'USDT' && isTrading(one) && transferableFundsOf(one) !== undefined,
  );
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 200, 4);
  if (!canReturn) return;
  expect(await move(await latestOf(bot), 'out', '10')).toEqual(done);
  // A portfolio sells coins for this, and pays fees.
  expect(await availableUsdt()).toBeCloseTo(before - 190, 1);
});

test.each(['fsa', 'futures_martingale', 'futures_smart_trade'])(
  '%s: withdraws no margin if another device has changed it since the sheet opened',
  async (type) => {
    const displayedBot = await firstOf(type, isTrading);
    const margin = arbitrageFunds(displayedBot, 'margin') ?? transferableFundsOf(displayedBot);
    await move(displayedBot, 'in', '50', margin);
    const bot = await latestOf(displayedBot);
    expect(await move(bot, 'out', '10', margin)).toEqual(done);
    // `bot` doesn't include this withdrawal, as if another device had made it.
    const before = await availableUsdt();
    expect(await move(bot, 'out', '20', margin)).toMatchObject({ error: expect.any(OutdatedError) });
    expect(await availableUsdt()).toBe(before);
    expect(await move(await latestOf(bot), 'out', '20', margin)).toEqual(done);
  },
);

test('adding funds to a copy keeps the range that its leader hides', async () => {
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
  const before = await availableUsdt();
  expect(await move(copy, 'out', '50')).toEqual(done);
  // The bot sells coins for it.
  expect(await availableUsdt()).toBeCloseTo(before + 50, 0);
  await cancelSingleOrder(copy);
});

test('funds can be added to an older spot grid until it closes', async () => {
  await firstValueFrom(createOrder({ gridProParam: { type: 'gridV3', ...olderGrid } }));
  const bot = await firstOf('gridV3');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '100')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 100, 4);

  await firstValueFrom(cancelOrderObservable(bot));
  const money = transferableFundsOf(bot);
  const onResult = vi.fn();
  if (money)
    await transferFunds(
      bot,
      money,
      { direction: 'in', amount: '10' },
      { onAccepted: () => {}, onOutcome: onResult },
    );
  const error = 'bot_order_cancel_fail_by_order_canceled_already';
  expect(onResult).toHaveBeenCalledWith({ status: 'rejected', done: 0, error });
});

test.each([
  ['FIX_AMOUNT', 300, 600, 900],
  ['FIX_RATIO', 0, 600, 600],
  // With FIX_AMOUNT, free funds wait for the leader's next strategy. With FIX_RATIO, running strategies already include them.
  ['FIX_RATIO', 300, 20, 300],
])(
  'a copy by %s with %d in strategies and %d free has an investment of %d',
  (follow_type, atWork, free, invested) => {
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
    expect(Number(copy && transferableFundsOf(copy)?.invested)).toBe(invested);
  },
);

test('a plan makes an extra purchase and reports its final result', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  // Quantities are rounded down, so the purchase costs slightly less than 200.
  expect(before - (await availableUsdt())).toBeGreaterThan(195);
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  expect(await move(bot, 'in', '200')).toEqual({ status: 'accepted', reply: { state: 'failed' } });
});

test('adds funds once if the response is lost', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/grid_v5/${bot.id}/adjust_params/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '50')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 50, 4);
});

test('a plan makes one extra purchase if the response is lost', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  await simulate('faults', { path: '/kolTApi/order_action/invest_in', kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '60')).toMatchObject({ status: 'accepted' });
  expect(await availableUsdt()).toBeCloseTo(before - 60, 0);
});

// The result is the amount that has left the account, and the number of questions.
test.each([
  ['is found if it has arrived', 'smart_rebalance', 'lostResponse', [35, 0]],
  ['is sent again if another device has made the same one', 'smart_rebalance', 'drop', [70, 0]],
  // The history of extra purchases contains no request ids.
  ['is sent again after a question if records do not show who has made it', 'enhanced_aip', 'drop', [70, 1]],
])('a transfer without a response %s', async (_, type, kind, expected) => {
  const bot = await firstOf(type);
  const question = vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
  const isPurchase = type === 'enhanced_aip';
  const path = isPurchase
    ? '/kolTApi/order_action/invest_in'
    : `/TRADE_HOST/orders/smart_rebalance/${bot.id}/transfer/`;
  const before = await availableUsdt();
  await simulate('faults', { path, kind, times: 1 });
  const records = vi.spyOn(transferAssets, 'transfersOf').mockReturnValue(throwError(() => new Error()));
  expect(await withoutWaiting(() => move(bot, 'in', '35'))).toMatchObject({ status: 'unknown' });
  records.mockRestore();

  const purchase = { hm_order_type: type, copy_hm_order_id: bot.id, action: 'invest_in', amount: '35' };
  const transfer = { type: 'investment', direction: 'in', amount: '35', coin: 'USDT' };
  if (kind === 'drop')
    await firstValueFrom(
      isPurchase ? executeOrder(purchase, randomId()) : postChange(bot, 'transfer', transfer),
    );
  expect(await move(await latestOf(bot), 'in', '35')).toMatchObject(done);
  expect([Math.round(before - (await availableUsdt())), question.mock.calls.length]).toEqual(expected);
});

test('reports a transfer that fails later, and rejects more than the available amount', async () => {
  const bot = await firstOf('martingale');
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  expect(await move(bot, 'in', '20')).toEqual({
    status: 'accepted',
    reply: { state: 'failed', reason: 'the transfer has failed' },
  });
  expect(await move(bot, 'out', '999999')).toMatchObject({ status: 'rejected' });
});

// Last, as it advances the clock until the signal opens a position.
test('shows how much margin a copied signal can return, and its liquidation price after a change', async () => {
  const openCopy = async () =>
    (await runningBots('smart_copy')).find((bot) => Number(perpetualOf(bot)?.liquidatedPrice) > 0);
  for (let step = 0; step < 60 && !(await openCopy()); step += 1)
    await simulate('clock', { shift: 6 * hour });
  const bot = await openCopy();
  if (!bot) throw new Error('The signal has opened no position');
  const { price, predicted } = await liquidationAfterAdding(bot);
  expect(price).toBeCloseTo(predicted, 0);
  const latest = await latestOf(bot);
  const free = Number(await firstValueFrom(transferableFundsOf(latest)?.requestMax?.() ?? EMPTY));
  expect(await move(latest, 'out', String(free + 5))).toMatchObject({ status: 'rejected' });
  expect(await move(latest, 'out', String(Math.floor(free)))).toEqual(done);
});
