/*
 * Checks how fees and totals are derived from records. The records pass through `payCardApi` with
 * a mocked response, so the conversion of the raw fields is tested too.
 */
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { paymentSignOf } from '@/card/issuers';
import { payCardApi } from '@/card/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { feesOf, totalOf } from './paymentSums';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));
afterEach(() => vi.restoreAllMocks());
const mockResponse = (data: unknown) => vi.spyOn(Network, 'get').mockReturnValue(of(data));

test('adds the fees to the amount of a payment; omitted fees do not apply', async () => {
  // These amounts need decimal arithmetic: with floating-point numbers, 0.1 + 0.2 isn't exactly
  // 0.3. The third fee is omitted, so `feesOf` returns two.
  const fees = { fee_amount: '0.1', cross_fee_amount: '0.2' };
  mockResponse({ tx_id: '1', tx_type: 'PAYMENT', amount: '10', ...fees });
  const payment = await firstValueFrom(payCardApi.getPayment('VISA', '1').queryFn());
  expect([feesOf(payment).length, paymentSignOf(payment)]).toEqual([2, '-']);
  expect(totalOf(payment)).toEqual({ amount: '10.3', coin: 'USDT' });
  expect(totalOf({ ...payment, fee_amount: 'NaN' }).amount).toBe('NaN');
  // If all fees are omitted, they are unknown.
  mockResponse({ tx_id: '1', tx_type: 'PAYMENT', amount: '10' });
  expect(totalOf(await firstValueFrom(payCardApi.getPayment('VISA', '1').queryFn())).amount).toBe('NaN');
  // A recorded total wins over the sum: 9 EUR is returned, although the amount and fees add up to
  // 10.3.
  const withTotal = { ...payment, total_amount: '9', total_amount_coin: 'EUR' };
  expect(totalOf(withTotal)).toEqual({ amount: '9', coin: 'EUR' });
});
