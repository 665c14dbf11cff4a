// Simulates USDT loans with a coin as collateral.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, second } from '../../core/spans';
import type { Kind } from '../../exchange/bots/bot';
import { aboveMaximumError, belowMinimumError } from '../../exchange/kinds/shares';
import { debtAccountOf, houseAccount } from '../../exchange/ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
} from '../../exchange/money';
import type { JsonObject } from '../../market/wire';

/** Milliseconds until a request is confirmed, until the loan is paid out, and until a repayment is settled. */
const [confirmationTime, payoutTime, settlementTime] = [5 * second, 10 * second, 5 * second];
/** Time for repaying an overdue loan, and the penalty rate for it. */
const gracePeriod = 3 * day;
const penaltyRate = money('0.01');
const daysOfYear = money(365);

/** Debt relative to the value of the collateral: when the loan is paid out, and when the collateral is sold. */
export const modeRules = [
  { mode: 'steady', loan_ratio: '0.5', closeout_ratio: '0.8' },
  { mode: 'high', loan_ratio: '0.85', closeout_ratio: '0.92' },
];

/** Coins for the collateral, with its minimum and maximum amount. */
const coins = [
  ['BTC', '0.005', '2'],
  ['ETH', '0.1', '40'],
  ['SOL', '1', '1000'],
] as const;
/** Terms in days, with their yearly interest rate. */
const terms = [
  [7, '0.08'],
  [30, '0.095'],
  [90, '0.11'],
] as const;
export const loanProducts = coins.flatMap(([base, min_amount, max_amount]) =>
  terms.map(([term_days, apr]) => ({
    product_id: `${base}-${term_days}`,
    base,
    quote: 'USDT',
    term_days,
    apr,
    min_amount,
    max_amount,
  })),
);

export const loanProductOf = (id: unknown) => {
  const product = loanProducts.find(({ product_id }) => product_id === id);
  if (!product) throw new RejectedRequestError(-1, 'unknown product');
  return product;
};
const modeOf = ({ mode }: JsonObject) => {
  const rule = modeRules.find((candidate) => candidate.mode === mode);
  if (!rule) throw new RejectedRequestError(-1, 'unknown mode');
  return rule;
};
const amountOf = ({ amount }: JsonObject): Money => parseMoney(amount) ?? 0n;

/** A USDT loan with a coin as collateral. The coin is sold if its value hardly covers the debt, or if the loan is overdue. */
export const structuredLoan: Kind = {
  type: 'structured_lend',
  isBot: false,
  complete: (request) => {
    const { base, quote } = loanProductOf(request.product_id);
    return { ...request, base, quote };
  },
  terms: (request) => {
    const { base, min_amount, max_amount } = loanProductOf(request.product_id);
    // Rejects unknown modes.
    modeOf(request);
    const [minimum, maximum] = [money(min_amount), money(max_amount)];
    if (amountOf(request) < minimum) throw belowMinimumError(minimum);
    if (amountOf(request) > maximum) throw aboveMaximumError(maximum);
    return { funds: [[base, amountOf(request)]], minInvestment: minimum };
  },
  start: (desk, request) => {
    const { id, pair, ledgerAccount, core } = desk;
    const { ledger } = core;
    const { base, quote } = pair;
    const debts = debtAccountOf(ledgerAccount);
    const { product_id, apr, term_days } = loanProductOf(request.product_id);
    const { mode, closeout_ratio, loan_ratio } = modeOf(request);
    /** The collateral, in the base coin. */
    const amount = amountOf(request);
    const create_time = desk.now();
    const end_time = create_time + payoutTime + term_days * day;

    // A repayment changes `settle_state` to "SETTLING" and "PAID", a sale of the collateral to "CLOSEOUT_SETTLING" and
    // "CLOSEOUT_PAID". Then the user can collect what is left. Overdue loans are in "DEFAULT" before.
    let [investment_state, settle_state] = ['SUBMITTED', 'UNSETTLED'];
    // The loan, its interest and the penalty are in the quote coin.
    let [loan, interest, penalty, collect_time] = [0n, 0n, 0n, 0];
    const transactions: object[] = [
      { type: 'invest', time: create_time, coin: base, amount: formatMoney(amount) },
    ];
    const addRecord = (type: string, coin: string, movedAmount: Money, price?: Money) =>
      transactions.push({
        type,
        time: desk.now(),
        coin,
        amount: formatMoney(movedAmount),
        ...(price !== undefined && { price: formatMoney(price) }),
      });

    const debt = () => -ledger.balance(debts, quote);
    const closeoutPrice = () =>
      roundDown(divide(debt(), multiply(amount, money(closeout_ratio))), pair.decimals);
    /** Stops watching the price at which the collateral is sold. */
    let stopWatching: (() => void) | undefined;
    /** Cancels the timer for the next day, or for the end of the grace period. */
    let stopWaiting: (() => void) | undefined;

    const settle = (pendingState: string, finalState: string) => {
      stopWatching?.();
      stopWaiting?.();
      settle_state = pendingState;
      desk.at(desk.now() + settlementTime, () => {
        settle_state = finalState;
        desk.changed();
      });
      desk.changed();
    };
    const repayLender = () => {
      ledger.move(ledgerAccount, debts, quote, minOf(debt(), desk.botBalance(quote)), 'loan', id);
      // The lender bears debts that the proceeds don't cover.
      ledger.move(houseAccount, debts, quote, debt(), 'loan', id);
    };
    const repay = () => {
      const dueAmount = debt();
      desk.transfer('margin', 'in', dueAmount, quote);
      repayLender();
      addRecord('repay', quote, dueAmount);
      settle('SETTLING', 'PAID');
    };
    const sellCollateral = () => {
      const { price } = desk.trade('sell', amount);
      repayLender();
      addRecord('closeout', base, amount, price);
      settle('CLOSEOUT_SETTLING', 'CLOSEOUT_PAID');
    };

    const addDebt = (addedAmount: Money, reason: string) => {
      ledger.charge(debts, quote, addedAmount, reason, id);
      stopWatching?.();
      stopWatching = desk.atPrice('below', closeoutPrice(), sellCollateral);
    };
    const endTerm = () => {
      if (request.auto_repay === true && desk.userAvailable(quote) >= debt()) return repay();
      settle_state = 'DEFAULT';
      penalty = roundDown(multiply(loan, penaltyRate), 2);
      addDebt(penalty, 'penalty');
      stopWaiting = desk.at(end_time + gracePeriod, sellCollateral);
      desk.changed();
    };
    let startedDays = 0n;
    /** Adds the interest of each started day. The sum is rounded up, not each day: it must match the interest of the offer. */
    const startDay = () => {
      if (desk.now() >= end_time) return endTerm();
      startedDays += 1n;
      const exactInterest = divide(multiply(loan, money(apr)) * startedDays, daysOfYear);
      const newInterest = roundDown(exactInterest + smallestStep(2) - 1n, 2);
      addDebt(newInterest - interest, 'interest');
      interest = newInterest;
      stopWaiting = desk.at(desk.now() + day, startDay);
    };
    // Sends no update, unlike the payout: apps poll the state of a new loan.
    desk.at(create_time + confirmationTime, () => {
      investment_state = 'CONFIRMED';
    });
    desk.at(create_time + payoutTime, () => {
      investment_state = 'FILLED';
      loan = roundDown(multiply(multiply(desk.price(), amount), money(loan_ratio)), 2);
      ledger.lend(ledgerAccount, quote, loan, id);
      // Pays the loan out to the user.
      desk.transfer('investment', 'out', loan, quote);
      addRecord('lend', quote, loan);
      startDay();
      desk.changed();
    });

    const inStates = (states: string[], act: () => void) => () => {
      if (investment_state !== 'FILLED' || !states.includes(settle_state))
        throw new RejectedRequestError(-2011, 'the loan is in another state by now');
      act();
    };
    return {
      record: () => {
        const isSold = settle_state.startsWith('CLOSEOUT');
        return {
          order_id: id,
          product_id,
          investment_state,
          settle_state,
          mode,
          auto_repay: request.auto_repay === true,
          coin: base,
          amount: formatMoney(amount),
          loan_coin: quote,
          loan_amount: formatMoney(loan),
          apr,
          interest: formatMoney(interest),
          penalty: formatMoney(penalty),
          repay_amount: formatMoney(debt()),
          return_coin: isSold ? quote : base,
          return_amount: formatMoney(isSold ? desk.botBalance(quote) : amount),
          closeout_price: formatMoney(debt() ? closeoutPrice() : 0n),
          create_time,
          end_time,
          repay_until: end_time + gracePeriod,
          collect_time,
          transactions: [...transactions],
        };
      },
      // Called after `collect`. The loan has been settled before, so nothing has to be sold.
      close: () => {},
      // `close` repays a loan before its end, `manual_repay` an overdue one.
      actions: {
        close: inStates(['UNSETTLED'], repay),
        manual_repay: inStates(['DEFAULT'], repay),
        collect: inStates(['PAID', 'CLOSEOUT_PAID'], () => {
          const isSold = settle_state === 'CLOSEOUT_PAID';
          addRecord('collect', isSold ? quote : base, isSold ? desk.botBalance(quote) : amount);
          collect_time = desk.now();
          desk.end();
        }),
        // The loan must be repaid first.
        cancel: () => {
          throw new RejectedRequestError(-1, 'a loan is closed by paying it back');
        },
      },
    };
  },
};
