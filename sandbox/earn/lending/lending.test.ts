import { expect, test } from 'vitest';
import { day, second } from '../../core/spans';
import { checkBooks, openExchange, user } from '../../exchange/kinds/forTests';
import { divide, formatMoney, money, moneyToNumber, parseMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { structuredLoan } from './lendingKind';

// The user of `openExchange` has 100,000 USDT and 1 BTC. Half of the BTC is the collateral of a loan for 7 days.
const open = (request: object = {}) => {
  const setup = openExchange();
  const { exchange } = setup;
  const { id, bot } = exchange.holdings.create(user, structuredLoan.type, {
    product_id: 'BTC-7',
    amount: '0.5',
    mode: 'steady',
    ...request,
  });
  const free = (coin: string) => exchange.ledger.balance(`${user}/spot`, coin);
  const record = () => {
    const { settle_state, loan_amount, repay_amount }: JsonObject = { ...bot.record() };
    return { settle_state, loan: parseMoney(loan_amount) ?? 0n, due: parseMoney(repay_amount) ?? 0n };
  };
  return { ...setup, free, record, act: (action: string) => exchange.holdings.act(user, id, action, {}) };
};

test('a loan is repaid with daily interest, and then the collateral can be collected', () => {
  const { exchange, jump, free, record, act } = open();
  // Long enough for the loan to be paid out.
  jump(20 * second);
  const { loan } = record();
  expect(free('USDT')).toBe(money(100_000) + loan);
  jump(2 * day);
  const { due } = record();
  // The third day of the loan has started, and the yearly rate is 8%.
  expect(Number(formatMoney(divide(due - loan, loan)))).toBeCloseTo((3 * 0.08) / 365, 5);
  act('close');
  expect(free('USDT')).toBe(money(100_000) + loan - due);
  expect(() => act('collect')).toThrow('another state');
  // Long enough for the repayment to be settled.
  jump(10 * second);
  act('collect');
  expect(free('BTC')).toBe(money(1));
  checkBooks(exchange);
});

test('an overdue loan is liquidated, whether time runs in one jump or in steps', () => {
  const steppedLoan = open();
  // After 7 days, the loan is overdue. The collateral is sold 3 days later.
  for (let days = 0; days < 30; days += 1) steppedLoan.jump(day);
  const jumpedLoan = open();
  jumpedLoan.jump(30 * day);
  const finalBalances = [steppedLoan, jumpedLoan].map(({ exchange, act, free, record }) => {
    expect(record().settle_state).toBe('CLOSEOUT_PAID');
    act('collect');
    checkBooks(exchange);
    return [free('USDT'), free('BTC')];
  });
  expect(finalBalances[0]).toEqual(finalBalances[1]);
});

test('a loan is repaid automatically if enabled, and otherwise becomes overdue', () => {
  const [automatic, manual] = [open({ auto_repay: true }), open()];
  for (const { jump } of [automatic, manual]) jump(7 * day + 20 * second);
  expect(automatic.record().settle_state).toBe('PAID');
  // At 8% for 7 days, as offered: the sum is rounded up to cents, not the interest of each day.
  const offered = (moneyToNumber(automatic.record().loan) * 0.08 * 7) / 365;
  expect(moneyToNumber(money(100_000) - automatic.free('USDT'))).toBe(Math.ceil(offered * 100) / 100);
  expect(manual.record().settle_state).toBe('DEFAULT');
  // Overdue loans are repaid with "manual_repay" instead of "close".
  expect(() => manual.act('close')).toThrow('another state');
  manual.act('manual_repay');
  manual.jump(10 * second);
  expect(manual.record()).toMatchObject({ settle_state: 'PAID', due: 0n });
});
