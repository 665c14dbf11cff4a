import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { formatNumber } from '@/network/number/formatNumber';
import { Network } from '@/network/request/Network';
import { cardLimits } from './cardService';
import { cardPriceFormat, readPurchase } from './purchaseAmount';

/** One coin costs 3, without a fee. The limits apply to the payment. */
const terms = { price: '3', feeRate: '0', min: '10', max: '100' };
test.each([
  ['', 'fiat', 'empty', undefined],
  ['9.99', 'fiat', 'tooLittle', undefined],
  ['10', 'fiat', 'payable', { payAmount: '10', coinAmount: '3.33333333' }],
  ['100.01', 'fiat', 'tooMuch', undefined],
  // The limits in coins are 3.33333334 and 33.33333333, so that the payment stays within 10 and 100. It is rounded up.
  ['3.33333333', 'crypto', 'tooLittle', undefined],
  ['3.33333334', 'crypto', 'payable', { payAmount: '10.01' }],
  ['33.33333333', 'crypto', 'payable', { payAmount: '100' }],
  ['33.33333334', 'crypto', 'tooMuch', undefined],
] as const)('%s in %s is %s', (text, mode, amountStatus, amounts) => {
  expect(readPurchase(text, mode, terms)).toMatchObject({ amountStatus, ...amounts });
});

test.each([
  ['0.0000001234', 'USD', '0.0₆1234 USD'],
  ['0.5', 'USD', '0.5 USD'],
  ['65000.126', 'USD', '65,000.12 USD'],
  // In currencies without cents, too, prices have decimals, unless they are large.
  ['1.99', 'JPY', '1.99 JPY'],
  ['149.5', 'JPY', '149.5 JPY'],
  ['9800000.5', 'JPY', '9,800,000 JPY'],
])('a coin for %s %s costs "%s"', (price, coin, text) => {
  expect(formatNumber(price, 'en', { ...cardPriceFormat(price, coin), coin })).toBe(text);
});

test('treats a maximum payment of 0 as no limit', async () => {
  setDependenciesForTests('http://127.0.0.1:1');
  vi.spyOn(Network, 'get').mockReturnValue(of({ fiat: 'EUR', min: '10', max: '0', daily: '0' }) as never);
  const limits = await firstValueFrom(from(cardLimits('EUR').queryFn()));
  expect(readPurchase('50', 'fiat', { ...terms, ...limits }).amountStatus).toBe('payable');
});

test('reports the maximum first, even if it is below the minimum', () => {
  expect(readPurchase('60', 'fiat', { price: '1', feeRate: '0', min: '80', max: '50' }).amountStatus).toBe(
    'tooMuch',
  );
});

test.each([
  // 49 after the fee, divided by the price of 1.01.
  ['50', 'fiat', { payAmount: '50', coinAmount: '48.51485148' }],
  ['48.51485148', 'crypto', { payAmount: '50' }],
  // The fee reduces the smallest quantity: 9.8 divided by 1.01.
  ['9.7', 'crypto', { amountStatus: 'tooLittle', payMin: '9.7029703' }],
] as const)('includes a card fee of 2%% in %s, typed in %s', (text, mode, amounts) => {
  const withFee = { price: '1.01', feeRate: '0.02', min: '10', max: '100' };
  expect(readPurchase(text, mode, withFee)).toMatchObject(amounts);
});

// The first terms lack the price, the second ones the fee.
test.each([{ feeRate: '0', min: '10' }, { price: '1' }])(
  'shows no estimate without the price or the fee: %o',
  (known) => {
    expect(readPurchase('5', 'crypto', known)).toMatchObject({
      amountStatus: 'payable',
      payAmount: undefined,
    });
    expect(readPurchase('50', 'fiat', known)).toMatchObject({ payAmount: '50', coinAmount: undefined });
  },
);
