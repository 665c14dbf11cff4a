/*
 * Checks that requests about transfers of a bot's funds agree on address and authentication. The
 * calls run through the real request functions, while spies on `Network` answer at once and record
 * what would be sent. The assertions then compare these recorded calls, so no result depends on a
 * server.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { transferProfit } from '@/bot/change/money/fundRequests';
import { queryTransferRecord, queryTransferRecordV2 } from '@/bot/detail/records/recordRequests';
import { hedgeGridTransferProfit } from '@/bot/spare/botHistory';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { typesWhere } from './kinds';

const transfer = { type: 'margin', direction: 'in', amount: '5', coin: 'USDT' } as const;

test('requests the result of a transfer from the service that has executed it', async () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({ transfer_id: '1' }));
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ results: [] }));
  // The condition accepts every kind, so a type added to `kinds` is covered here without a change.
  const types = typesWhere(() => true);
  for (const type of types) {
    await firstValueFrom(transferProfit(type, '1', transfer));
    await firstValueFrom(queryTransferRecord(type, '1'));
  }
  // Calls are recorded in the order of `types`, so `sent[i]` belongs to `types[i]`. This needs
  // exactly one post per transfer.
  const sent = post.mock.calls.map(([{ url, authType }]) => ({ url, authType }));
  // The paths of both requests only differ in `transfer_history` and `transfer`.
  const asked = get.mock.calls.map(([{ url, authType }]) => ({
    url: url.replace('transfer_history', 'transfer'),
    authType,
  }));
  expect(asked).toEqual(sent);
  // In tests, the newer service has the path `/tradingBotApiHost`.
  const atNewer = types.filter((_, i) => sent[i]?.url.includes('tradingBotApiHost'));
  // Sorted, so the order of the entries in `kinds` doesn't matter.
  expect(atNewer.toSorted()).toEqual([
    'copy_bot',
    'future_grid_v4',
    'future_hedge_grid',
    'futures_martingale',
    'futures_smart_trade',
    'grid_v5',
  ]);
});

test('the two requests for the transfers of a hedge use the same address', async () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ results: [] }));
  await firstValueFrom(
    queryTransferRecordV2({ orderType: 'future_hedge_grid', orderId: '1', type: 'margin' }),
  );
  // Despite its name, this only lists past transfers.
  await firstValueFrom(hedgeGridTransferProfit('1', { type: 'margin' }));
  // The spy can still hold calls from the test above, so only the last two are compared.
  const [listed, asked] = get.mock.calls.slice(-2);
  expect(listed).toEqual(asked);
});
