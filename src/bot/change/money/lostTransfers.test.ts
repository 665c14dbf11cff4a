/*
 * Checks that money moves exactly as often as the user intends when a response is lost, a request
 * never arrives or another device makes the same transfer. Faults are set for the path of one
 * request, and the wallet's balance shows how many transfers were really made. The later tests
 * first leave a transfer with an unknown outcome and then repeat it with the same amount, so that
 * the app has to find out whether the first one arrived.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { postChange } from '@/bot/change/changeBot';
import { firstOf, isTrading, latestOf, withoutWaiting } from '@/bot/change/changesForTests';
import { executeOrder } from '@/bot/copy/orderActions';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import * as alerts from '@/component/alert/AlertOb';
import { randomId } from '@/platform/proof/randomId';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import * as transferAssets from './transferAssets';
import { done, move } from './transfersForTests';

/**
 * `Date.UTC` counts months from 0, so 5 is June.
 */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('adds funds once if the response is lost', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/grid_v5/${bot.id}/adjust_params/`;
  // The server carries out this request, but its answer gets lost. As the fault applies once,
  // later requests are answered normally.
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '50')).toEqual(done);
  // A second transfer would make the difference 100.
  expect(await availableUsdt()).toBeCloseTo(before - 50, 4);
});

test('a plan makes one extra purchase if the response is lost', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  await simulate('faults', { path: '/kolTApi/order_action/invest_in', kind: 'lostResponse', times: 1 });
  expect(await move(bot, 'in', '60')).toMatchObject({ status: 'accepted' });
  // With 0 digits, the balance may be off by less than 0.5, which still tells one purchase of 60
  // from two.
  expect(await availableUsdt()).toBeCloseTo(before - 60, 0);
});

/** Path of the request that adds money to a bot. */
const pathFor = ({ id, orderType }: ExchangeOrder) =>
  orderType === 'enhanced_aip'
    ? '/kolTApi/order_action/invest_in'
    : `/TRADE_HOST/orders/${orderType}/${id}/transfer/`;

/**
 * Adds 35 USDT without a response, while the app can't read the server's records. `lostResponse`: the server has received the
 * request. `drop`: it hasn't.
 */
const addWithUnknownOutcome = async (bot: ExchangeOrder, kind: 'lostResponse' | 'drop') => {
  await simulate('faults', { path: pathFor(bot), kind, times: 1 });
  // Without the records, the app can't settle the outcome by itself, so the transfer ends as
  // `unknown`.
  const records = vi.spyOn(transferAssets, 'transfersOf').mockReturnValue(throwError(() => new Error()));
  expect(await withoutWaiting(() => move(bot, 'in', '35'))).toMatchObject({ status: 'unknown' });
  // The repeated transfer needs the real records again.
  records.mockRestore();
};

test('a repeated transfer sends nothing if the first one has arrived', async () => {
  const bot = await firstOf('smart_rebalance');
  const before = await availableUsdt();
  await addWithUnknownOutcome(bot, 'lostResponse');
  // The first transfer has already taken the 35, so the repeated one has to report success without
  // sending anything.
  expect(await move(await latestOf(bot), 'in', '35')).toMatchObject(done);
  expect(Math.round(before - (await availableUsdt()))).toBe(35);
});

test.each([
  {
    title: 'is sent, as the history shows that the first one has not arrived',
    type: 'smart_rebalance',
    // Posted directly instead of through `move`, so the app that repeats its transfer doesn't know
    // of this one. It must not take it for its own first attempt, despite the same amount and
    // coin.
    addOnOtherDevice: (bot: ExchangeOrder) =>
      postChange(bot, 'transfer', { type: 'investment', direction: 'in', amount: '35', coin: 'USDT' }),
    questions: 0,
  },
  {
    title: 'is sent after a question, as the history of purchases contains no request ids',
    type: 'enhanced_aip',
    // The new random id sets this purchase apart from the first attempt, but the history doesn't
    // show it. An equal amount alone can't tell whose purchase it is.
    addOnOtherDevice: ({ id, orderType }: ExchangeOrder) => {
      const purchase = { hm_order_type: orderType, copy_hm_order_id: id, action: 'invest_in', amount: '35' };
      return executeOrder(purchase, randomId());
    },
    questions: 1,
  },
])(
  'after the same transfer on another device, a repeated one $title',
  async ({ type, addOnOtherDevice, questions }) => {
    const bot = await firstOf(type);
    const before = await availableUsdt();
    // `drop` means that the first attempt took no money.
    await addWithUnknownOutcome(bot, 'drop');
    await firstValueFrom(addOnOtherDevice(bot));
    // Answers the question with yes, so that the transfer goes on, and counts how often it was
    // asked.
    const question = vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
    expect(await move(await latestOf(bot), 'in', '35')).toMatchObject(done);
    expect(question).toHaveBeenCalledTimes(questions);
    // 35 from each device.
    expect(Math.round(before - (await availableUsdt()))).toBe(70);
  },
);
