import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { requireList, toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { BonusAPI, useBonusesFor } from '@/rewards/bonuses/bonuses';
import { getTotalProfit } from './figures';
import { OneClickAPI } from './OneClickAPI';
import { fetchOneClickOrder } from './oneClickChanges';
import {
  newPosition,
  oneClickSandboxForTests,
  openPosition,
  profitOf,
  silent,
  startTime,
} from './oneClickSandboxForTests';

const { movePrice } = oneClickSandboxForTests();

/** The user's free balance in USDT. */
const fetchFreeBalance = async () => {
  const balance = sendQuery(
    `${hosts().velkorSpotApiHost}/balance/`,
    {},
    { authType: AuthType.Spot, signature: true },
  );
  const { currencies } = toRecordOrEmpty(await firstValueFrom(balance));
  return toNumberOrNaN(toRecordOrEmpty(toRecordOrEmpty(currencies).USDT).free);
};

test.each([
  ['pays out its profit', 1.05],
  ['costs the user nothing after a loss', 0.96],
])('a position paid by a bonus %s, and is part of the statistics', async (_, factor) => {
  // The time of the sandbox. By that of the device, the bonus may have expired.
  syncServerTime(startTime);
  const { result } = renderHook(() => useBonusesFor('futures_lite', true));
  await waitFor(() => expect(result.current.bonuses).toBeDefined());
  // The sandbox starts with a bonus of 20 USDT for one-click positions.
  const [bonus] = result.current.bonuses ?? [];
  const { bonus_id, bonus_amount } = { bonus_id: String(bonus?.bonus_id), bonus_amount: '20' };
  expect(bonus).toMatchObject({ status: 'un_use', bonus_amount });
  const before = await fetchFreeBalance();
  const paid = { investInfo: { invest: bonus_amount }, available: bonus_amount, bonus_id };
  const order = await openPosition(paid);
  expect(order.is_bonus).toBe(true);
  expect(await fetchFreeBalance()).toBe(before);
  // Another leverage makes it a new request, but the bonus is used up.
  expect((await openOneClick({ ...newPosition, ...paid, leverage: 9 }, silent)).status).toBe('rejected');

  const [stats] = await firstValueFrom(OneClickAPI.getStats());
  expect(stats).toMatchObject({ base: 'BTC.PERP', running_bonus_count: 1, total_invest: bonus_amount });
  // The statistics contain sums over all positions, from which the profit at any price can be calculated.
  const sum = (name: string) => Number(stats?.[name]);
  const price = 80_000;
  const unrealizedProfit = price * sum('net_qty') + sum('total_amount');
  const balance = sum('total_margin') + unrealizedProfit;
  const paidIn = sum('total_invest') + sum('total_transfer');
  expect(balance - paidIn).toBeCloseTo(getTotalProfit(order, price).toNumber(), 6);

  await movePrice(factor);
  await closeOneClick(order, silent);
  const ended = await fetchOneClickOrder(order.hm_order_id);
  expect(Math.abs(profitOf(ended))).toBeGreaterThan(5);
  expect(getTotalProfit(ended, 0).toNumber()).toBeCloseTo(Math.max(0, profitOf(ended)), 6);
  expect((await fetchFreeBalance()) - before).toBeCloseTo(Math.max(0, profitOf(ended)), 6);
  const records = await firstValueFrom(BonusAPI.getRecords('open_futures_lite'));
  expect(requireList(records, 'results')).toMatchObject([
    { bonus_id, status: 'used', hm_order_id: order.hm_order_id },
  ]);
});
