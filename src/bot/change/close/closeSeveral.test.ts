import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { runningBots, firstOf } from '@/bot/change/changesForTests';
import { saveGroup } from '@/bot/change/group/botGroups';
import { readBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { closeSeveral, type CloseSeveralOptions } from './closeSeveral';

// The tests of this file share a server: a bot that one test changes or closes stays so for the next ones.
exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Where a bot offers the choice, its coins are sold, and it pays out its own quote coin. */
const closing: CloseSeveralOptions = { coins: 'sell', payout: 'coin' };

test('closing several bots pays out dollars for coin-margined ones if chosen', async () => {
  const grid = await firstOf('future_grid_v4', ({ quote }) => quote === 'BTC');
  const before = await availableUsdt();
  // `closeSeveral` returns the bots that are not closed.
  expect(await closeSeveral([grid], { ...closing, payout: 'dollars' }, ({ symbol }) => symbol)).toEqual([]);
  expect(await availableUsdt()).toBeGreaterThan(before + 100);
});

test('closing several bots continues after one that can not be closed', async () => {
  // The pair of this grid, DOT/BTC, is under maintenance in the sandbox.
  const [stuck, free] = [await firstOf('gridV4'), await firstOf('twap')];
  const left = await closeSeveral([stuck, free], closing, ({ symbol }) => symbol);
  expect(left.map(({ id }) => id)).toEqual([stuck.id]);
  expect((await firstValueFrom(readBot(stuck)))?.isRunning).toBe(true);
  expect((await firstValueFrom(readBot(free)))?.isRunning).toBe(false);
});

test('closing several bots keeps a group to which another device has added a bot', async () => {
  const order_list = (await runningBots('grid_v5'))
    .slice(0, 2)
    .map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  await saveGroup({ name: 'One', order_list: order_list.slice(0, 1) });
  const selected = await firstOf('order_group');
  await saveGroup({ name: 'One', order_list }, selected);
  // The app receives the update after the user has selected the group.
  await firstValueFrom(readBot(selected));
  expect(await closeSeveral([selected], closing, ({ id }) => id)).toEqual([selected]);
  expect((await firstValueFrom(readBot(selected)))?.isRunning).toBe(true);
});

test('closing several bots counts those that have already closed', async () => {
  const [ended, plan] = [await firstOf('grid_v5'), await firstOf('enhanced_aip')];
  for (const bot of [ended, plan]) await firstValueFrom(cancelOrderObservable(bot));
  // The app has read the record of the second bot only, so the first one still looks open.
  await firstValueFrom(readBot(plan));
  expect(await closeSeveral([ended, plan], closing, ({ symbol }) => symbol)).toEqual([]);
});

test('stops closing bots after a change of user, and shows no names of the last one', async () => {
  const [first, second] = [await firstOf('martingale'), await firstOf('smart_rebalance')];
  const nameOf = vi.fn(({ symbol }: ExchangeOrder) => symbol);
  const ending = closeSeveral([first, second], closing, nameOf);
  dispatch(AccountAction.init, { userId: '10000002' });
  expect(await ending).toEqual([]);
  expect(nameOf).not.toHaveBeenCalled();
  expect((await firstValueFrom(readBot(second)))?.isRunning).toBe(true);
});
