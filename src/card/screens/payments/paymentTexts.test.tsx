import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useTheme } from '@/base/theme/styles';
import { issuers } from '@/card/issuers';
import { toPayment } from '@/card/paymentTerms';
import type { CardIssuer } from '@/card/terms';
import { useTranslateAmount } from './useTranslateAmount';
import { useTranslateStatus } from './useTranslateStatus';

const read = (issuer: CardIssuer, record: object) =>
  toPayment(
    issuer,
    issuers[issuer].payments,
  )({
    amount: '10',
    fee_amount: '0.1',
    cross_fee_amount: '0.5',
    atm_withdraw_fee_amount: '2',
    ...record,
  });

test.each([
  // The amount of 10 and all fees: 0.1, 0.5 and 2.
  ['PAYMENT', '12.60 USDT', '10 USDT'],
  // A reversal always returns the cross-border fee of 0.5.
  ['REVERSAL', '12.60 USDT', '10.50 USDT'],
])('a %s has the total %s, and without fees %s', (tx_type, total, withoutFees) => {
  const payment = read('VISA', { tx_type });
  const { result } = renderHook(() =>
    [false, true].map((isWithoutFees) => useTranslateAmount(payment, isWithoutFees).displayCryptoAmount),
  );
  expect(result.current).toEqual([total, withoutFees]);
});

test('shows missing amounts as "--" and all amounts without a sign', () => {
  const currencies = { account_markup_amount: '-7', account_currency: 'EUR', origin_currency: 'GBP' };
  const payment = read('VISA', { ...currencies, amount: undefined });
  expect(renderHook(() => useTranslateAmount(payment)).result.current).toEqual({
    displayBillAmount: '7 EUR',
    displayLocalAmount: '-- GBP',
    displayCryptoAmount: '-- USDT',
  });
  expect(renderHook(() => useTranslateAmount(undefined)).result.current.displayCryptoAmount).toBe('--');
});

// Mastercard's types: C is a payment, A an adjustment, R a refund, D a credit. "NEW" and "SOMETHING_NEW" are unknown to the app.
test.each([
  // Yellow, as the shop has reserved the amount. With Mastercards, this only happens for payments, so other types are green.
  ['C', 'PENDING', '-', 'Held', '#FFBC08'],
  ['NEW', 'PENDING', '-', 'Held', 'green'],
  // In an adjustment, the user pays what the balance didn't cover at the time of a payment.
  ['A', 'PENDING', '-', 'Held', 'green'],
  ['A', 'SUCCESS', '-', 'Repaid', 'green'],
  // Declined by the issuer, or released by the shop.
  ['C', 'FAIL', '-', 'Not charged', 'error'],
  ['R', 'FAIL', '+', 'Refund failed', 'secondary'],
  ['D', 'PENDING', '+', 'On its way', 'secondary'],
  ['C', 'SOMETHING_NEW', '-', '--', 'secondary'],
] as const)(
  'a payment of type %s with the status %s reads %s, "%s" in %s',
  (txn_type, status, symbol, statusText, color) => {
    const payment = read('MASTER', { txn_type, status });
    const { result } = renderHook(() => ({ theme: useTheme(), text: useTranslateStatus(payment) }));
    const { theme, text } = result.current;
    const statusColor = color === '#FFBC08' ? color : theme[color];
    expect(text).toEqual({ symbol, statusText, statusColor });
  },
);
