import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { useFetchTransferRecord } from '@/bot/futuresGrid/records/transfers';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { Network } from '@/network/request/Network';
import { listedRounds } from './rounds';

// Records that are hidden, as they mean nothing to users.

const responseWith = (results: readonly object[]) =>
  vi.spyOn(Network, 'get').mockImplementation((() => of({ results })) as unknown as typeof Network.get);

beforeEach(() => signInForTests('http://localhost', {}));

// Only futures martingales hide rounds without orders.
test.each([
  ['futures_martingale', ['1']],
  ['martingale', ['2', '1']],
] as const)(
  'lists the rounds of a %s as %j if the second one has no orders yet',
  async (orderType, expected) => {
    responseWith([{ round: 2 }, { round: 1, exchange_orders: [{ side: 'buy', filled: '1', cost: '9' }] }]);
    const { records } = await firstValueFrom(
      listedRounds({ id: '5', orderType, isRunning: true, closeTimestamp: 0 }),
    );
    expect(records.map(({ round }) => round)).toEqual(expected);
  },
);

test('a martingale that was closed with its coins has no running round', async () => {
  responseWith([
    {
      round: 1,
      base: 'BTC',
      quote: 'USDT',
      status: 'running',
      exchange_orders: [{ base: 'BTC', quote: 'USDT', side: 'buy', filled: '1', cost: '100', fee: 0 }],
    },
  ]);
  const bot = convertToExchangeOrder({
    hm_order_id: '5',
    hm_order_type: 'martingale',
    base: 'BTC',
    quote: 'USDT',
    status: 'canceled',
    close_time: 1_780_000_000_000,
    hm_order_data: { coins: [{ base: 'BTC', close_price: '109' }] },
  });
  const page = bot && (await firstValueFrom(listedRounds(bot)));
  // The coins count at their price when the bot closed.
  expect(page?.records).toMatchObject([{ isFinished: true, profit: '9', time: 1_780_000_000_000 }]);
});

// Failed withdrawals of profit are hidden, except for hedges, whose records explain the failure.
test.each([
  ['future_grid_v4', 'profit', ['success']],
  ['future_hedge_grid', 'profit', ['error', 'success']],
  ['future_grid_v4', 'margin', ['error', 'success']],
])('a %s lists its %s transfers with the states %j', async (orderType, type, expected) => {
  responseWith(
    ['error', 'success'].map((status, i) => ({ status, transfer_id: i, amount: '1', create_time: 1 })),
  );
  // Each case needs its own id, as records are cached by it.
  const { result } = renderHook(() =>
    useFetchTransferRecord({ id: `${orderType} ${type}`, orderType, type }),
  );
  await waitFor(() => expect(result.current.listData?.map(({ status }) => status)).toEqual(expected));
});
