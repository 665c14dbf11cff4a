import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createCustomOrder } from '@/spot/orders/placeSpotOrder';
import { saveCostPrice } from '@/wallet/journal/changeCostPrice';
import { costTextOf } from '@/wallet/journal/journalRequests';
import { useCoinOverViewData, useCoinsOverViewDataMap } from './costPrices';

// Data is only loaded while the page is active.
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));
const exchange = shareExchangeForTests();

test('updates the average cost after a purchase, on the page of a coin and in lists', async () => {
  // The second value of `useCoinOverViewData` is the average cost.
  const { result } = renderHook(() => ({
    single: Number(useCoinOverViewData('BTC')[1]),
    listed: Number(useCoinsOverViewDataMap(['BTC', 'ETH']).costPriceMap.BTC),
  }));
  await waitFor(() => expect(result.current.single).toBeGreaterThan(0));
  await waitFor(() => expect(result.current.listed).toBe(result.current.single));
  const before = result.current.single;

  const order = { base: 'BTC', quote: 'USDT', type: ExchangeOrderType.limit, side: 'buy' as const };
  // Far above the market, so that it is filled at once.
  await act(() => firstValueFrom(createCustomOrder({ ...order, price: '200000', amount: '0.01' })));
  await waitFor(() => expect(result.current.single).not.toBe(before));
  await waitFor(() => expect(result.current.listed).toBe(result.current.single));
});

test('reports an unknown outcome if the same cost is saved again and the request is lost', async () => {
  // The callback would show the outcome to the user.
  const save = () => saveCostPrice({ coin: 'ETH', cost_price: '2000' }, () => {});
  expect(await save()).toMatchObject({ status: 'accepted' });
  await exchange.simulate('faults', {
    path: '/balanceApiHostV2/coin/journal/change',
    kind: 'drop',
    times: 1,
  });
  // The record of the first save has the same cost, but doesn't prove that the second one has arrived.
  expect(await save()).toMatchObject({ status: 'unknown' });
}, 20_000);

// The server sends the text "0" for coins that have cost nothing, and the number 0 if the cost is unknown.
test.each([
  ['0', '0'],
  [0, ''],
  ['', ''],
  [1.5, '1.5'],
])('reads a cost of %j as "%j"', (serverValue, text) => expect(costTextOf(serverValue)).toBe(text));
