import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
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

test('adds new records to the list without loading older pages again', async () => {
  let records = [6, 5, 4, 3, 2, 1];
  const asked: (string | undefined)[] = [];
  // The token of a page is the index of its first record.
  const ask = (token?: string) => {
    asked.push(token);
    const start = Number(token ?? 0);
    return of({ records: records.slice(start, start + 3), next: start ? undefined : '3' });
  };
  const { result } = renderHook(() =>
    useRecords({ botId: '7', isVisible: true, name: ['trades'], queryFn: ask, idOf }),
  );
  await waitFor(() => expect(result.current.listData).toEqual([6, 5, 4]));
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.listData).toEqual([6, 5, 4, 3, 2, 1]));

  // Adds six records in three steps, while a page has three: those of earlier steps must stay in the list.
  for (const news of [
    [8, 7],
    [10, 9],
    [12, 11],
  ]) {
    records = [...news, ...records];
    // After an update of its bot, a list loads the first page again.
    act(() => botOrders.put(bot ? [bot] : []));
    await waitFor(() => expect(result.current.listData).toEqual(records));
  }
  // After both pages were loaded, only the first one is requested again.
  expect(asked).toEqual([undefined, '3', undefined, undefined, undefined]);
});

test('keeps records that have the same id', async () => {
  const ask = () => of({ records: [{ amount: 5 }, { amount: 5 }] });
  const { result } = renderHook(() =>
    useRecords({
      botId: '8',
      isVisible: true,
      name: ['changes'],
      queryFn: ask,
      idOf: ({ amount }) => `${amount}`,
    }),
  );
  await waitFor(() => expect(result.current.listData).toHaveLength(2));
  act(() => botOrders.put(bot ? [{ ...bot, id: '8' }] : []));
  await waitFor(() => expect(result.current.listData).toHaveLength(2));
  // Records with the same id get a suffix.
  expect(result.current.listData?.map(result.current.keyOf)).toEqual(['5', '5#1']);
});
