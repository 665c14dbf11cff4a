// Simulates bots that lend money on an external exchange.

import { day } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { houseAccount } from '../../ledger';
import { divide, formatMoney, type Money, money, multiply, parseMoney, roundDown } from '../../money';
import { pageOf } from '../../pages';
import { belowMinimumError } from '../shares';

const minLoan = money(50);
const averageRate = money('0.0512');
/** The yearly interest rate varies around the average by up to 20%, with a period of 19 days. */
const yearlyRateAt = (time: number): Money =>
  roundDown(multiply(averageRate, money((1 + 0.2 * Math.sin(time / day / 3)).toFixed(4))), 4);

const amountOf = ({ amount }: JsonObject): Money => parseMoney(amount) ?? 0n;

/** Lends money on an external exchange for a day. It is lent again after each repayment, until the user cancels this. */
export const lending: Kind = {
  type: 'bitfinex_certificate',
  maxTotalInvestment: money(2000),
  terms: (request, pair) => {
    if (amountOf(request) < minLoan) throw belowMinimumError(minLoan);
    return { funds: [[pair.quote, amountOf(request)]], minInvestment: minLoan };
  },
  start: (desk, request) => {
    const { pair, ledgerAccount, id } = desk;
    const { ledger } = desk.core;
    const payments = () => ledger.journal.filter(({ why, of }) => why === 'lending' && of === id);
    let nextPayment = desk.now() + day;
    let isRenewed = true;
    /** Pays the interest of a day, and renews the loan or returns the money. */
    const pay = () => {
      ledger.move(
        houseAccount,
        ledgerAccount,
        pair.quote,
        roundDown(multiply(desk.botBalance(pair.quote), divide(yearlyRateAt(desk.now()), money(365))), 8),
        'lending',
        id,
      );
      if (!isRenewed) return desk.end('user_cancel');
      nextPayment += day;
      desk.at(nextPayment, pay);
      desk.changed();
    };
    desk.at(nextPayment, pay);
    return {
      record: () => ({
        init_amount: formatMoney(amountOf(request)),
        current_apy: formatMoney(yearlyRateAt(desk.now())),
        enable_recur: isRenewed,
        default_enable_recur: true,
        issue_profit_count: payments().length,
        issue_profit_amount: formatMoney(payments().reduce((sum, { amount }) => sum + amount, 0n)),
        next_issue_profit_timestamp: Math.floor(nextPayment / 1000),
        next_recur_timestamp: Math.floor(nextPayment / 1000),
      }),
      // Nothing has to be sold, as the money is always in the quote coin.
      close: () => {},
      actions: {
        /** Stops the renewal. The money returns at the end of the current period. `holdings.act` sends the changed record. */
        cancel: () => {
          isRenewed = false;
        },
      },
      lists: {
        incomes: (query) =>
          pageOf(
            payments()
              .map(({ coin, amount, time }) => ({
                coin,
                amount: formatMoney(amount),
                apr: formatMoney(yearlyRateAt(time)),
                create_time: time,
                op_type: 'issue_profit',
              }))
              .toReversed(),
            query,
          ),
      },
    };
  },
};
