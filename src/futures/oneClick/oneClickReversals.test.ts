import { concatMap, firstValueFrom, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { waitForOrderClear } from '@/futures/reverse/waitForOrderClear';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendChange } from '@/network/request/requests';
import { OneClickAPI } from './OneClickAPI';
import { fetchOneClickOrder } from './oneClickChanges';
import { oneClickSandboxForTests, openPosition, silent } from './oneClickSandboxForTests';
import { getTotalProfit } from './profits';

const { movePrice } = oneClickSandboxForTests();

test('a reversal opens the new position after the old one is closed, with its payout', async () => {
  // Another position in the same pair, which the reversal must not affect.
  const other = await openPosition({ side: 'SELL' });
  const order = await openPosition({ investInfo: { invest: '200' } });
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const [old, reversed] = [
    await fetchOneClickOrder(order.hm_order_id),
    await fetchOneClickOrder(outcome.reply.hm_order_id),
  ];
  expect(reversed).toMatchObject({ side: 'SELL', leverage: '10' });
  expect(Number(reversed.quote_invest)).toBeCloseTo(Number(old.quote_amount), 7);
  // The exchange accepts up to 8 decimals.
  expect(reversed.quote_invest).toMatch(/^\d+(\.\d{1,8})?$/);
  expect(reversed.create_time).toBeGreaterThanOrEqual(old.strategy_quit_time ?? Infinity);
  expect((await fetchOneClickOrder(other.hm_order_id)).status).toBe('open');
});

test('a reversal opens nothing until the old position has ended', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval'] });
  // No push arrives that the position has ended.
  const cleared = firstValueFrom(waitForOrderClear(NEVER, {}));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await cleared).toEqual({ status: 'timeout', amount: '0' });
  vi.useRealTimers();

  const order = await openPosition();
  // The server accepts the request, but the position stays open.
  vi.spyOn(OneClickAPI, 'close').mockReturnValue(of({}));
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  // One request has succeeded: the closing one.
  expect(outcome).toMatchObject({ status: 'rejected', done: 1, error: { code: 'ONE_CLICK_STILL_CLOSING' } });
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

test('a reversal opens nothing if the price has changed too much since it was displayed', async () => {
  const order = await openPosition();
  const { close } = OneClickAPI;
  // The price falls after the old position is closed, and before the new one is opened.
  vi.spyOn(OneClickAPI, 'close').mockImplementation((...asked) =>
    close(...asked).pipe(concatMap(async () => movePrice(0.95))),
  );
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  expect(outcome).toEqual({ status: 'rejected', done: 1, error: new OutdatedError() });
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

test('reversing a copied position invests the payout after the profit share of the leader', async () => {
  const leader = await openPosition();
  // Publishes the position, with 10% of the profit of all copies for the leader.
  const share = {
    hm_order_id: leader.hm_order_id,
    hm_order_type: 'futures_lite',
    share_ratio: '0.1',
    fee_rate: '0',
    allow_parameter_hidden: true,
    parameter_hidden: false,
    extra_data: {},
    enable_follow_closed: true,
  };
  await firstValueFrom(
    sendChange(`${hosts().kolFApi}/trading_bot_order`, share, { authType: AuthType.Access }),
  );
  const copy = await openPosition({ copy_from: leader.hm_order_id });
  const order = await fetchOneClickOrder(copy.hm_order_id);
  // Selling after a rise is better than at the displayed price, so the reversal isn't rejected.
  await movePrice(1.05);
  const outcome = await reverseOneClick(
    { order, latestPrice: order.active_position_avg_price ?? '0' },
    silent,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const [old, reversed] = [
    await fetchOneClickOrder(order.hm_order_id),
    await fetchOneClickOrder(outcome.reply.hm_order_id),
  ];
  // A rise of 5% with a leverage of 10, on an investment of 100. The leader gets 10% of the profit.
  const gained = Number(old.quote_amount) - 100;
  expect(gained).toBeGreaterThan(40);
  expect(Number(reversed.quote_invest)).toBeCloseTo(100 + gained * 0.9, 6);
  expect(getTotalProfit(old, 0).toNumber()).toBeCloseTo(gained * 0.9, 6);
});
