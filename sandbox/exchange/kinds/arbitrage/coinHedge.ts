// Trades the position of an arbitrage bot with coin-margined futures: bought coins, and a short position that they cover.

import type { TradingDesk } from '../../bots/tradingDesk';
import { divide, formatMoney, minOf, type Money, money, multiply, roundDown } from '../../money';
import { affordableAmount } from '../../spot/trade';
import type { PositionBook } from '../positionBook';
import type { createIncomes } from './incomes';

const one = money(1);

/** `book` is the short position. Its margin are the bought coins, so that its profits and fees are in the base coin. */
export const createCoinHedge = (
  desk: TradingDesk,
  book: PositionBook,
  incomes: ReturnType<typeof createIncomes>,
) => {
  const { pair } = desk;
  /** What the user has paid for the whole position, including fees. */
  let investment = 0n;
  /** Coins that were bought for the current position, and their purchase value in the quote coin. */
  let coins = 0n;
  let coinCost = 0n;
  /** In the quote coin. */
  let spotFees = 0n;
  /** In the base coin. */
  let futuresFees = 0n;

  /** Sells up to this amount of the coin at the latest price. */
  const sell = (amount: Money) => {
    const amountToSell = roundDown(minOf(amount, desk.botBalance(pair.base)), pair.amountDecimals);
    if (amountToSell <= 0n) return undefined;
    const sale = desk.trade('sell', amountToSell, undefined, { tag: 'close_position' });
    spotFees += sale.fee;
    return sale;
  };

  return {
    sell,
    investment: () => investment,
    increase: (addedInvestment: Money) => {
      const amount = affordableAmount(pair, addedInvestment, desk.price());
      const purchase = desk.trade('buy', amount, undefined, { tag: 'open_position' });
      // The coin-margined pair trades dollars: buying them is a short position in the coin.
      const dollars = roundDown(purchase.value, book.pair.amountDecimals);
      const { fee } = book.trade({ size: dollars, tag: 'open_position' });
      incomes.note([
        [investment ? 'add_position' : 'open_position', pair.quote, addedInvestment],
        ['add_position_fee', pair.quote, -purchase.fee],
        ['add_position_fee', pair.base, -fee],
      ]);
      investment += addedInvestment;
      coins += purchase.amount;
      coinCost += purchase.value;
      spotFees += purchase.fee;
      futuresFees += fee;
    },
    reduce: (reducedInvestment: Money) => {
      const partOf = (amount: Money) => (amount * reducedInvestment) / investment;
      const profitBefore = book.realizedProfit();
      const fee = book.close(partOf(book.size()))?.fee ?? 0n;
      // Profit of the short position adds coins to the bot's balance, and a loss removes some.
      const shortProfit = book.realizedProfit() - profitBefore;
      const reducedCoins = partOf(coins);
      incomes.note([
        ['reduce_position', pair.base, -reducedCoins],
        ['reduce_position_fee', pair.base, -fee],
      ]);
      sell(reducedCoins + shortProfit);
      futuresFees += fee;
      coinCost -= partOf(coinCost);
      coins -= reducedCoins;
      investment -= reducedInvestment;
    },
    /** Counts money of a reduction as investment that was not paid out to the user. */
    keepInvested: (amount: Money) => {
      investment += amount;
    },
    /** Closes the short position, and keeps the coins. */
    closeShort: () => {
      const fee = book.close()?.fee ?? 0n;
      incomes.note([
        ['close_position', pair.base, -coins],
        ['reduce_position_fee', pair.base, -fee],
      ]);
      futuresFees += fee;
    },
    /** Fields of the bot's record. `coinPrice` converts the fees of the short position. */
    record: (coinPrice: Money) => {
      // The coin-margined pair has the price of a dollar in coins, the inverse of the usual one.
      const openPrice = book.size() ? divide(one, book.entry()) : 0n;
      return {
        investment: formatMoney(investment),
        spot_position: formatMoney(coins),
        spot_open_price: formatMoney(coins ? divide(coinCost, coins) : 0n),
        // The short position, converted from dollars to coins.
        swap_position: formatMoney(openPrice ? -divide(book.size(), openPrice) : 0n),
        swap_open_price: formatMoney(openPrice),
        spot_fee: formatMoney(spotFees),
        swap_fee: formatMoney(multiply(futuresFees, coinPrice)),
      };
    },
  };
};
export type CoinHedge = ReturnType<typeof createCoinHedge>;
