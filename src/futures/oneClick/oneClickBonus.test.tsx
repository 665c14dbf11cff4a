/*
 * Checks who pays and who earns when a bonus funds a one-click position, by running the app's
 * opening and closing code against a sandbox. The tests open through `openBonusPosition`, which
 * finds the unused bonus and invests exactly its amount. Where money is compared, the free balance
 * must be read before that opening, as the difference to a later reading is what the user paid or
 * received.
 */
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
import { getTotalProfit } from './profits';

/**
 * Each test needs a bonus that is still unused, although the first one spends it. So the sandbox
 * has to start anew for each of them.
 */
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

/** Opens a position that the user's bonus of 20 USDT pays for. The sandbox starts with this bonus. */
const openBonusPosition = async () => {
  // The time of the sandbox. By that of the device, the bonus may have expired.
  syncServerTime(startTime);
  const { result } = renderHook(() => useBonusesFor('futures_lite', true));
  await waitFor(() => expect(result.current.bonuses).toBeDefined());
  const [bonus] = result.current.bonuses ?? [];
  expect(bonus).toMatchObject({ status: 'un_use', bonus_amount: '20' });
  const bonus_id = String(bonus?.bonus_id);
  const payment = { investInfo: { invest: '20' }, available: '20', bonus_id };
  return { payment, bonus_id, order: await openPosition(payment) };
};

test('a bonus pays for one position, and the user for nothing', async () => {
  const balanceBefore = await fetchFreeBalance();
  const { payment, order } = await openBonusPosition();
  expect(order.is_bonus).toBe(true);
  // Exact equality: neither the investment nor a fee may come out of the user's own money.
  expect(await fetchFreeBalance()).toBe(balanceBefore);
  // Another leverage makes it a new request, but the bonus is used up.
  const secondOutcome = await openOneClick({ ...newPosition, ...payment, leverage: 9 }, silent);
  expect(secondOutcome.status).toBe('rejected');
});

test('the statistics include a position paid by a bonus', async () => {
  const { order } = await openBonusPosition();
  const [stats] = await firstValueFrom(OneClickAPI.getStats());
  expect(stats).toMatchObject({ base: 'BTC.PERP', running_bonus_count: 1, total_invest: '20' });
  // They contain sums over all positions, from which the profit at any price can be calculated.
  const sum = (name: string) => Number(stats?.[name]);
  const price = 80_000;
  const openValue = price * sum('net_qty');
  // Negative, as purchases cost money.
  const paidForCoins = sum('total_amount');
  // For example, 0.002 coins bought at 50,000 give a `total_amount` of -100. At 80,000 they are
  // worth 160, so 60 remains on top of the margin.
  const balance = sum('total_margin') + openValue + paidForCoins;
  const invested = sum('total_invest') + sum('total_transfer');
  expect(balance - invested).toBeCloseTo(getTotalProfit(order, price).toNumber(), 6);
});

test.each([
  ['pays out its profit', 1.05],
  ['costs the user nothing after a loss', 0.96],
])('a position paid by a bonus %s', async (_, priceFactor) => {
  const balanceBefore = await fetchFreeBalance();
  const { bonus_id, order } = await openBonusPosition();
  await movePrice(priceFactor);
  await closeOneClick(order, silent);
  const ended = await fetchOneClickOrder(order.hm_order_id);
  // The price must move the result well away from 0, or a missing payout could pass as a rounding
  // difference.
  expect(Math.abs(profitOf(ended))).toBeGreaterThan(5);
  // A profit of 8 is paid out as 8, but a loss of 8 counts as 0, because the bonus bears it.
  const userProfit = Math.max(0, profitOf(ended));
  // The position has ended, so the price of 0 must not influence the result.
  expect(getTotalProfit(ended, 0).toNumber()).toBeCloseTo(userProfit, 6);
  // The 20 USDT of the bonus itself are not paid out.
  expect((await fetchFreeBalance()) - balanceBefore).toBeCloseTo(userProfit, 6);
  const records = await firstValueFrom(BonusAPI.getRecords('open_futures_lite'));
  // Arrays must have equal lengths to match, so a second record would also fail here.
  expect(requireList(records, 'results')).toMatchObject([
    { bonus_id, status: 'used', hm_order_id: order.hm_order_id },
  ]);
});
