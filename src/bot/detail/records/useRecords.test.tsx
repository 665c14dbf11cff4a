import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { botOrders } from '@/trade_api/live/botOrders';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import { useRecords } from './useRecords';

const bot = convertToExchangeOrder({
  hm_order_id: '7',
  hm_order_type: 'grid_v5',
  base: 'BTC',
  quote: 'USDT',
  status: 'open',
  hm_order_data: { status: 'running' },
});
const idOf = String;

test('records that arrive one after another are laid over the list, and no older page is asked for again', async () => {
  let records = [6, 5, 4, 3, 2, 1];
  const asked: (string | undefined)[] = [];
  const ask = (token?: string) => {
    asked.push(token);
    const start = Number(token ?? 0);
    return of({ records: records.slice(start, start + 3), next: start ? undefined : '3' });
  };
  const { result } = renderHook(() =>
    useRecords({ botId: '7', isVisible: true, name: ['trades'], ask, idOf }),
  );
  await waitFor(() => expect(result.current.listData).toEqual([6, 5, 4]));
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.listData).toEqual([6, 5, 4, 3, 2, 1]));

  // Together they are more than a page holds.
  for (const news of [
    [8, 7],
    [10, 9],
    [12, 11],
  ]) {
    records = [...news, ...records];
    act(() => botOrders.put(bot ? [bot] : []));
    await waitFor(() => expect(result.current.listData).toEqual(records));
  }
  expect(asked).toEqual([undefined, '3', undefined, undefined, undefined]);
});
