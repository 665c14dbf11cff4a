import { defer, firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { changeLoan } from './changeLoan';
import { operationOf } from './loanState';
import { StructuredLendApi } from './StructuredLendApi';
import { takeLoan } from './takeLoan';

// Loans are taken and paid back only at the terms that the user has confirmed.

const sandbox = sandboxAtNoonForTests();

const firstOf = <Row,>([first]: readonly Row[]): Row => {
  if (first === undefined) throw new Error('There is none');
  return first;
};
const moveBtcPrice = async (factor: number) => {
  await sandbox.simulate('price', { coin: 'BTC', factor });
  // The new price applies from the next second on.
  await sandbox.simulate('clock', { shift: 2000 });
};
/** A loan that can be repaid before its term ends ("close"). */
const loadRepayableLoan = async () => {
  const { orders } = await firstValueFrom(StructuredLendApi.getRunningSLendOrders());
  return firstOf(orders.filter((order) => operationOf(order) === 'close'));
};
/** Takes a new loan. `whileReading` runs after the terms are loaded, and before the user confirms them. */
const borrow = async (whileReading: () => Promise<unknown>) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const { mode = '', ...rule } = firstOf(modeRules);
  await whileReading();
  return takeLoan({
    product: firstOf(products),
    rule: { ...rule, mode },
    amount: '0.01',
    isAutoRepaid: true,
  });
};

// The amount of a loan depends on the price, which may have moved by up to 1% in either direction.
test.each([
  [0.95, false],
  [1.05, false],
  [1.005, true],
])('a new loan with the price at %d of the shown one is sent: %s', async (factor, isSent) => {
  const outcome = await borrow(() => moveBtcPrice(factor));
  expect(outcome).toMatchObject(
    isSent ? { status: 'accepted' } : { status: 'rejected', error: new OutdatedError() },
  );
});

// Debts don't depend on the price.
test.each([0.95, 1.05])('a loan is paid back with the price at %d of the shown one', async (factor) => {
  const { order_id } = await loadRepayableLoan();
  const confirm = async () => {
    await moveBtcPrice(factor);
    return true;
  };
  expect(await changeLoan(order_id, 'close', () => defer(confirm))).toMatchObject({ status: 'accepted' });
});

test.each<{ change: string; debt: number; collateral: number; returnedCoin?: string; isSent: boolean }>([
  { change: 'a day of interest', debt: 1.005, collateral: 1, isSent: true },
  { change: 'a much higher debt', debt: 1.02, collateral: 1, isSent: false },
  { change: 'less returned collateral', debt: 1, collateral: 0.99, isSent: false },
  { change: 'another returned coin', debt: 1, collateral: 1, returnedCoin: 'XRP', isSent: false },
])('a loan with $change since the confirmation is paid back: $isSent', async (factors) => {
  const loan = await loadRepayableLoan();
  const readLoan = vi.spyOn(StructuredLendApi, 'getOrderStatusById').mockReturnValue(of(loan));
  const confirm = () => {
    const repay_amount = String(Number(loan.repay_amount) * factors.debt);
    const return_amount = String(Number(loan.return_amount) * factors.collateral);
    const return_coin = factors.returnedCoin ?? loan.return_coin;
    readLoan.mockReturnValue(of({ ...loan, repay_amount, return_amount, return_coin }));
    return of(true);
  };
  expect(await changeLoan(loan.order_id, 'close', confirm)).toMatchObject(
    factors.isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 },
  );
});

// The current rate is between these two. A lower rate than the displayed one needs no new confirmation.
test.each([
  ['1', true],
  ['0.0001', false],
])('a new loan whose sheet has shown a rate of %s is sent: %s', async (apr, isSent) => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const { mode = '', ...rule } = firstOf(modeRules);
  const product = { ...firstOf(products), apr };
  const outcome = await takeLoan({ product, rule: { ...rule, mode }, amount: '0.01', isAutoRepaid: true });
  expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 });
});

// Sends no loan if its price is missing or has become worse. `worse`: factor of the BTC price at which it is less favourable.
testNothingSentAtWorsePrice({ 'a new loan': { worse: 0.95, act: borrow } }, moveBtcPrice);
