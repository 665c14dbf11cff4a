// Simulates the loans of spot grids.

import { hour } from '../../../core/spans';
import type { TradingDesk } from '../../bots/tradingDesk';
import { debtAccountOf, houseAccount } from '../../ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  roundDown,
  smallestStep,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount, spotFee } from '../../spot/trade';

const one = money(1);
/** Hourly interest rate. The first hour is charged at the start. */
const interestRate = money('0.00001');
/** Decimals of loans and interest. */
const loanDecimals = 8;

/** A loan in one of the grid's two coins. `onInterest` is called each time that interest has increased the debt. */
export const createGridLoan = (desk: TradingDesk, coin: string, onInterest: () => void) => {
  const { id, pair, ledgerAccount } = desk;
  const { ledger } = desk.core;
  const debtAccount = debtAccountOf(ledgerAccount);
  let loan = 0n;
  const debt = () => -ledger.balance(debtAccount, coin);

  const chargeInterest = () => {
    const interest = roundDown(multiply(loan, interestRate), loanDecimals);
    ledger.charge(debtAccount, coin, interest, 'interest', id);
    onInterest();
    desk.at(desk.now() + hour, chargeInterest);
  };
  /** Buys the borrowed coins that the grid lacks for repaying its debt, as far as its money is enough. */
  const buyMissingCoins = (trade: TradingDesk['trade']) => {
    const [price, missingAmount] = [desk.price(), debt() - desk.botBalance(coin)];
    if (missingAmount <= 0n) return;
    const step = smallestStep(pair.amountDecimals);
    const roundUp = (amount: Money) => roundDown(amount + step, pair.amountDecimals);
    const tag = 'close_position';
    if (coin === pair.base) {
      const maxAmount = affordableAmount(pair, desk.botBalance(pair.quote), price);
      if (maxAmount) trade('buy', minOf(roundUp(missingAmount), maxAmount), price, { tag });
    } else {
      const amountToSell = roundUp(divide(missingAmount, multiply(price, one - spotFee.maker)));
      trade('sell', minOf(amountToSell, desk.botBalance(pair.base)), price, { tag });
    }
  };
  return {
    /** Borrowed amount, without interest. */
    amount: () => loan,
    /** Unpaid amount, with interest. */
    debt,
    take: (amount: Money) => {
      loan = roundDown(amount, loanDecimals);
      ledger.lend(ledgerAccount, coin, loan, id);
      chargeInterest();
    },
    /** Repays the debt from the grid's balances. */
    repay: (trade: TradingDesk['trade']) => {
      buyMissingCoins(trade);
      const repaidAmount = minOf(debt(), desk.botBalance(coin));
      ledger.move(ledgerAccount, debtAccount, coin, repaidAmount, 'loan', id);
      // The lender bears debts that the balance does not cover.
      ledger.move(houseAccount, debtAccount, coin, debt(), 'loan', id);
    },
    interestList: (query: Record<string, string>) => {
      // `of` is the id of the bot that paid.
      const interestPayments = ledger.journal.filter(({ why, of }) => why === 'interest' && of === id);
      const rows = interestPayments.map(({ time, amount }) => ({
        interest: formatMoney(amount),
        coin,
        timestamp: time,
      }));
      return pageOf(rows.toReversed(), query);
    },
  };
};
