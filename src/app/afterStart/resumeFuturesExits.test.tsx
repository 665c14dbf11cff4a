/*
 * Loses the response to a futures order and checks which exits exist once the app runs again. The
 * helpers send the order without awaiting it, and return when the order or its position can be
 * read. The tests then change the user, the clock, the price or the exits, start the app, and
 * compare the trigger prices. A follow-up that rightly does nothing looks like one that hasn't run
 * yet, so these checks wait for a notice or a fixed time first. Two tests hand over the data of
 * the follow-up directly instead of losing a response.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { ownPendingRequestsKey } from '@/change/recovery/pendingRequests';
import * as searches from '@/change/recovery/search';
import { writeStoredList } from '@/change/recovery/storedList';
import type { Exit } from '@/futures/exits/exit';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { setManualExits } from '@/futures/exits/setManualExits';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import {
  createTriggerPath,
  pair,
  placeLimitOrder,
  placeWithExits,
  readLatestOrder,
  readOpenOrders,
  readPositions,
  readTriggerPrices,
  setStopOfOrder,
  stopLoss,
} from './futuresOrdersForTests';
import { orderPath, remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// The app sets the take-profit and stop-loss of an order after the response to the order. Here, that response is lost.

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { sandbox, loseNextResponse, startApp, closeApp, restartApp } = restartsForTests();

/** Places an order that stays open. Its response is lost. */
const loseOpenOrder = async (exits: readonly Exit[]) => {
  await loseNextResponse(orderPath);
  void placeWithExits(exits);
  await vi.waitFor(async () => expect(await readOpenOrders()).toHaveLength(1));
};
/** Places an order that is filled at once, with a stop-loss. Its response is lost. */
const loseFilledOrder = async () => {
  // Reuses the form of a distant order, but as a market order with the current price and no limit
  // price. It becomes a position, so it has to be looked up there and not among the open orders.
  const curPrice = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
  const prices = { curPrice, markPrice: curPrice, price: undefined };
  await loseNextResponse(orderPath);
  void placeWithExits([stopLoss], { ...distantOrderForTests(pair), orderType: 'MARKET', ...prices });
  await vi.waitFor(async () => expect(await readPositions()).toHaveLength(1));
};

test('sets the take-profit and stop-loss of a lost order after a restart, once, and for its own user only', async () => {
  await loseOpenOrder([{ mode: 'tp', by: 'price', value: '45000' }, stopLoss]);

  // The half second gives a wrong run time to show itself, because an immediate look would find no
  // exits in either case.
  restartApp(of('another user'));
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(await readTriggerPrices()).toEqual([]);

  // The response to the stop-loss is lost, too, and the app is closed again.
  await loseNextResponse(createTriggerPath);
  restartApp();
  // Both exits exist now, though the app has missed a response. The next start must recognise them
  // instead of sending them again.
  await vi.waitFor(async () => expect(await readTriggerPrices()).toHaveLength(2));
  restartApp();
  // Enough time to set them twice by mistake.
  await new Promise((resolve) => setTimeout(resolve, 3000));
  // One more start checks that the recovery itself has left nothing behind that would be repeated.
  restartApp();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  // The exits may be listed in either order. `toSorted` compares numbers as text, which works here
  // because both have five digits.
  expect((await readTriggerPrices()).toSorted()).toEqual([38_000, 45_000]);
});

test('sets no second stop-loss for an open order after a restart, if another device has set one', async () => {
  const { findNotice } = watchNotices();
  await loseOpenOrder([stopLoss]);
  // 36,000 differs from the 38,000 of `stopLoss`, so the final price shows whose stop-loss was
  // kept.
  await setStopOfOrder((await readLatestOrder()).id, '36000');
  restartApp();
  await findNotice('stop-loss saved');
  expect(await readTriggerPrices()).toEqual([36_000]);
});

test('sets no second stop-loss for a filled order after a restart, if another device has set one', async () => {
  const { findNotice } = watchNotices();
  await loseFilledOrder();
  const [position] = await readPositions();
  // The order is filled, so the other device sets its stop-loss for the position and not for the
  // order.
  const target = { positionSide: 'LONG', positionId: String(position?.position_id) } as const;
  await setManualExits({ symbol: pair.symbol, ...target }, [{ ...stopLoss, value: '36000' }]);
  restartApp();
  await findNotice('stop-loss saved');
  expect(await readTriggerPrices()).toEqual([36_000]);
});

test('sets no second stop-loss when the user repeats a lost order, if another device has set one', async () => {
  const { findNotice } = watchNotices();
  startApp();
  // The search for the order times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  // The mocked search fails only once. The first attempt therefore ends as unknown, while searches
  // after it are real again.
  await loseNextResponse(orderPath);
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'unknown' });
  await setStopOfOrder((await readLatestOrder()).id, '36000');
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'accepted' });
  await findNotice('stop-loss saved');
  expect(await readTriggerPrices()).toEqual([36_000]);
});

test('sets the stop-loss of an order that an earlier version of the app has stored', async () => {
  const { id } = await placeLimitOrder();
  const key = await ownPendingRequestsKey(futuresOrderLockKey(pair.symbol));
  const placed = { as: 'order', form: distantOrderForTests(pair) } as const;
  // The kind has to be the one under which `resumeFollowUps` lists `exitsFollowUp`. The time is
  // the current one, because the app asks the user first if an order was sent long ago.
  const sent = { id: 'earlier', since: 0, time: sandbox().clock.now(), key, kind: 'futures.exits' };
  const list = `followUps${await ownPendingRequestsKey('')}`;
  await writeStoredList(list, [{ ...sent, data: { placed, exits: [stopLoss] }, reply: { id } }]);
  startApp();
  await vi.waitFor(async () => expect(await readTriggerPrices()).toEqual([38_000]));
});

test.each([
  {
    order: 'was sent long ago',
    happenWhileClosed: () => sandbox().clock.shift(11 * minute),
    notice: 'Set now: Stop-loss 38,000',
  },
  {
    order: 'has a stop-loss that the price has passed',
    // The price has to end up below 38,000, where the stop-loss of a long position would trigger
    // at once.
    happenWhileClosed: () => sandbox().movePrice('BTC', 0.5),
    notice: 'would close the position',
  },
])('asks before it sets the stop-loss of a lost order that $order', async ({ happenWhileClosed, notice }) => {
  await loseFilledOrder();
  const { findNotice, pressNoticeButton } = watchNotices();
  closeApp();
  await happenWhileClosed();
  // Passes the shifted time on to the app's clock, from which the age of the order can then be
  // told.
  syncServerTime(sandbox().clock.now());
  restartApp();
  await findNotice(notice);
  // Checked before the button is pressed: the notice alone must not set anything.
  expect(await readTriggerPrices()).toEqual([]);
  await pressNoticeButton();
  await vi.waitFor(async () => expect(await readTriggerPrices()).toEqual([38_000]));
});

test('has nothing left to do after a restart, if the user has set the stop-loss of an order', async () => {
  const { id } = await placeLimitOrder();
  await setStopOfOrder(id ?? '', '36000');
  const placed = { as: 'order', form: distantOrderForTests(pair) } as const;
  // The existing stop-loss is at 36,000 and the stored one at 38,000. The step still counts as
  // done, so a different price is no reason to add another.
  const remaining = await remainingOf(exitsFollowUp, { placed, exits: [stopLoss] }, { reply: { id } });
  expect(remaining).toBe('nothing');
});
