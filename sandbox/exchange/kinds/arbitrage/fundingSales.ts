// Sells the funding that an arbitrage bot with coin-margined futures receives in coins.

import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney, minOf, type Money, multiply, zeroIfNegative } from '../../money';
import type { PositionBook } from '../positionBook';
import type { CoinHedge } from './coinHedge';
import type { createIncomes } from './incomes';

/** Only sold funding is profit that the user can withdraw. */
export const createFundingSales = (
  desk: TradingDesk,
  book: PositionBook,
  hedge: CoinHedge,
  incomes: ReturnType<typeof createIncomes>,
) => {
  const { pair } = desk;
  /** In the base coin. */
  let soldFunding = 0n;
  /** Value of `soldFunding` in the quote coin, and the part of it that the user has withdrawn. */
  let proceeds = 0n;
  let withdrawn = 0n;
  const unsoldFunding = () => book.funding() - soldFunding;

  return {
    /** Returns whether there was enough funding for a sale. */
    sell: (): boolean => {
      const sale = hedge.sell(unsoldFunding());
      if (!sale) return false;
      soldFunding += sale.amount;
      proceeds += sale.value;
      incomes.note([
        ['auto_settlement_realized_funding_fee', pair.base, -sale.amount],
        ['auto_settlement_realized_funding_fee_value', pair.quote, sale.value],
      ]);
      return true;
    },
    /** Records that the rest was sold at this price, together with all other coins of the bot. */
    recordFinalSale: (price: Money) => {
      proceeds += multiply(unsoldFunding(), price);
      soldFunding = book.funding();
    },
    /** Profit that the user can withdraw now. */
    available: (): Money => zeroIfNegative(minOf(proceeds - withdrawn, desk.botBalance(pair.quote))),
    recordWithdrawal: (amount: Money) => {
      withdrawn += amount;
    },
    /** Fields of the bot's record. */
    record: () => {
      const [funding, count] = [book.funding(), book.payments()];
      // Per payment. The periods below aren't distinguished.
      const average = formatMoney(count ? funding / BigInt(count) : 0n);
      return {
        total_funding_fee: formatMoney(funding),
        funding_fee_times: count,
        average_1day: average,
        average_7days: average,
        realized_funding_fee: formatMoney(soldFunding),
        realized_funding_fee_value: formatMoney(proceeds),
        profit_withdrawn: formatMoney(withdrawn),
      };
    },
  };
};
