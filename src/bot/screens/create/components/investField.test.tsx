/*
 * Checks which funding button the investment field offers for given balances, and how a maximum
 * limits the amount. The button cases replace the futures balance with a spy, render the field and
 * compare the button's text. The maximum cases call `investProblem` directly, without rendering.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import * as futuresAccount from '@/futures/account/futuresAccount';
import { InvestField, IsPaidByAccountContext } from './InvestField';
import { investProblem } from './investProblem';

/** Balances of the futures account, which can pay for a bot. */
const withFutures = (available: string) =>
  vi.spyOn(futuresAccount, 'useCustomAssets').mockImplementation((isActive = true) =>
    // `never`, as the other fields of the account don't matter here.
    isActive ? ({ balanceMap: { USDT: { available } }, areBalancesKnown: true } as never) : undefined,
  );

/**
 * `props` come last, so they override the defaults. An explicit `available: undefined` therefore
 * replaces the balance of 100 and stands for loading.
 */
const fieldOf = (props: object) => (
  <InvestField value="" onChange={() => {}} coin="USDT" precision={2} available="100" {...props} />
);
/**
 * Gives `undefined` when no button matches, which is how the cases express that nothing is
 * offered.
 */
const buttonText = () =>
  screen.queryByRole('button', { name: /from futures|Deposit/ })?.textContent ?? undefined;

// Each row holds the case name, the props, the futures balance and the expected button text. With
// the default balance of 100, an amount of 150.5 lacks 50.50; an amount of 150 lacks 50, which
// 49.99 in futures can't cover.
test.each<[string, object, string, string | undefined]>([
  ['the missing amount', { value: '150.5' }, '500', 'Move 50.50 USDT from futures'],
  ['what the minimum needs', { value: '5', min: '130', available: '0' }, '500', 'Move 130 USDT from futures'],
  ['nothing for a sufficient balance', { value: '100' }, '500', undefined],
  ['nothing while the balance is loading', { value: '150', available: undefined }, '500', undefined],
  ['nothing that the futures account lacks', { value: '150' }, '49.99', undefined],
  ['a deposit if both accounts are empty', { available: '0' }, '0', 'Deposit USDT'],
  ['only USDT', { value: '150', coin: 'BTC' }, '500', undefined],
  // 10 coins for 100 USDT: 2 more cost 20 USDT.
  [
    'the price of missing coins',
    { value: '12', coin: 'SOL', available: '10', paidFrom: { balance: '100', coin: 'USDT' } },
    '500',
    'Move 20 USDT from futures',
  ],
  [
    'nothing while the price of the coins is unknown',
    { coin: 'SOL', available: undefined, paidFrom: { balance: '100', coin: 'USDT' } },
    '500',
    undefined,
  ],
])('offers %s', (_what, props, futures, expected) => {
  // The spy has to be in place before rendering, since the field reads the futures balance while
  // it renders.
  withFutures(futures);
  render(fieldOf(props));
  expect(buttonText()).toBe(expected);
});

test('offers no money of the account for a bot that a leading bot pays', () => {
  withFutures('500');
  const balance = <button type="button">Deposit, or convert</button>;
  render(
    <IsPaidByAccountContext value={false}>{fieldOf({ available: '0', balance })}</IsPaidByAccountContext>,
  );
  expect(buttonText()).toBeUndefined();
  // The available balance stays visible even though the funding button is withheld.
  expect(screen.getByText('0.00 USDT')).toBeTruthy();
});

test.each([
  // The quota of the arbitrage is used up.
  ['0', true],
  // Another field of the form with the maximum is still empty.
  ['', false],
  [undefined, false],
])('with a maximum of %o, an investment of 100 is rejected: %s', (max, isRejected) => {
  // Neither a minimum nor a balance is passed, so only the maximum can reject the 100.
  expect(investProblem('100', { max, coin: 'USDT', precision: 2 }) !== undefined).toBe(isRejected);
});
