import { firstValueFrom, map, of } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import * as searches from '@/change/recovery/search';
import * as alerts from '@/component/alert/AlertOb';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import * as orderRequests from '@/spot/orders/orderRequests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { spotRowsOf } from '@/wallet/balances/spotRows';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { convertCoin } from '@/wallet/conversion/conversion';
import { conversionRecords, readConversion } from '@/wallet/conversion/conversionRecords';
import { transferCoin } from '@/wallet/transfer/transfer';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { DWOrderUtils } from './cancelWithdrawal';
import { toListPage } from './tokenPage';

let sandbox: Sandbox;
beforeAll(async () => {
  await loadTexts();
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that its prices stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const available = async (coin = 'USDT') => {
  const rows = spotRowsOf(await firstValueFrom(AssetAPILib.getBalancesFull('en')));
  return Number(rows?.find((row) => row.coin === coin)?.free);
};
const loseResponse = (path: string) =>
  fetch(`${sandbox.origin}/sandbox/faults`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ path, kind: 'lostResponse', times: 1 }),
  });

test('finds a transfer after a lost response, which has moved the amount once', async () => {
  const before = await available();
  const notify = vi.fn();
  await loseResponse('/balanceApiHost/transfer/');
  // `BOT_ACCOUNT` is the spot account.
  await transferCoin({ from: 'BOT_ACCOUNT', to: 'TRADER_ACCOUNT', coin: 'USDT', amount: '12.5' }, notify);
  expect(notify).toHaveBeenCalledWith(expect.objectContaining({ status: 'accepted' }));
  expect(await available()).toBeCloseTo(before - 12.5, 8);
});

// Spends 100 USDT. The sandbox sells a BTC for about 68,000 USDT.
const purchase = { base: 'BTC', quote: 'USDT', side: 'buy', amount: '100' } as const;

test('rejects a conversion if the price is much worse than the one the user has seen', async () => {
  const before = await available();
  const notify = vi.fn();
  await convertCoin({ ...purchase, price: '100' }, notify);
  expect(notify).toHaveBeenCalledWith(expect.objectContaining({ status: 'rejected' }));
  expect(await available()).toBe(before);
});

test('finds a conversion after a lost response, which was booked once', async () => {
  const before = await available();
  const notify = vi.fn();
  await loseResponse('/velkorSpotApiHost/order/');
  // The user has seen a higher price than the actual one, so the conversion isn't rejected.
  await convertCoin({ ...purchase, price: '100000' }, notify);
  expect(notify).toHaveBeenCalledWith({
    status: 'accepted',
    reply: expect.objectContaining({ received: expect.stringMatching(/^0\.0/) }),
  });
  // Amounts below the smallest unit of the pair are returned.
  const spent = before - (await available());
  expect(spent).toBeGreaterThan(99);
  expect(spent).toBeLessThanOrEqual(100);
  const [record] = toListPage(readConversion)(await firstValueFrom(conversionRecords())).rows;
  expect(record).toMatchObject({ fromCoin: 'USDT', toCoin: 'BTC', toAmount: expect.stringMatching(/^0\.0/) });
  expect(Number(record?.fromAmount)).toBeCloseTo(spent, 6);
});

test('does not send a conversion again while its order is being filled', async () => {
  const { findOrderByRequest } = orderRequests;
  // The app finds the order, but can't read its result while it is running.
  vi.spyOn(orderRequests, 'findOrderByRequest').mockImplementation((...request) =>
    findOrderByRequest(...request).pipe(map((order) => order && { ...order, isRunning: true })),
  );
  // Ends the search after the lost response at once, without a result.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  const convert = () => convertCoin({ ...purchase, amount: '30', price: '100000' }, () => {});
  await loseResponse('/velkorSpotApiHost/order/');
  expect(await convert()).toMatchObject({ status: 'unknown' });
  const before = await available();
  // After 11 minutes, the app no longer waits for the result. It asks whether to convert again, and the user declines.
  syncServerTime(Date.now() + 11 * minute);
  const askUser = vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(false));
  expect(await convert()).toMatchObject({ status: 'stopped' });
  expect(askUser).toHaveBeenCalledOnce();
  expect(await available()).toBe(before);
  syncServerTime(Date.now());
  vi.restoreAllMocks();
});

test("returns the amount of a cancelled withdrawal, and explains why a sent one can't be cancelled", async () => {
  // With an empty coin and 0 as the start time, the server returns all records.
  const records = await firstValueFrom(new AssetAPIImpl().fetchDepositWithdrawHistoryV2('', 'withdraw', 0));
  const cancel = (record?: { id: string; timestamp: number }) =>
    new Promise((resolve) => {
      if (!record) throw new Error('there is no such withdrawal');
      // `of(true)`: the user confirms the cancellation.
      void DWOrderUtils.cancelWithdraw(record, of(true), (isCancelled, text) => resolve([isCancelled, text]));
    });
  const before = await available();
  const cancellableWithdrawal = records.find(({ canCancel }) => canCancel);
  // After a lost response, the record decides.
  await loseResponse('/walletApiHost/withdraw/');
  expect(await cancel(cancellableWithdrawal)).toEqual([true, '']);
  expect(await available()).toBeCloseTo(before + Number(cancellableWithdrawal?.amount), 8);
  expect(await cancel(records.find(({ status }) => status === 'complete'))).toEqual([
    false,
    'Not cancelled. It is too late.',
  ]);
});
