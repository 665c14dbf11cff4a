// Trades a coin by signals with a simulated futures position.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import type { Positions } from '../../futures/positions';
import { divide, formatMoney, type Money, multiply, parseMoney, roundDown, sumOf } from '../../money';
import { endOnLiquidation } from '../endOnLiquidation';
import { leverageOf } from '../leverage';
import { resultOf } from '../martingale/martingaleRounds';
import { openPositionBook } from '../positionBook';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError, parseRatio } from '../shares';
import { totalProfitOf } from '../totalProfit';
import type { SignalTrader } from './signalTrader';

/**
 * Holds one leveraged long position at a time. `buy` opens it and notes the profit made so far,
 * and `close` subtracts that to get the result of this round, so each `close` needs the purchase
 * that the preceding `buy` returned.
 */
export const createFuturesTrader = (
  desk: TradingDesk,
  request: JsonObject,
  positions: Positions,
): SignalTrader => {
  const { pair } = desk;
  const leverage = leverageOf(request, pair);
  const book = openPositionBook(positions, desk, leverage);
  /** Profit of all positions before the current one. */
  let earlierProfit = 0n;
  let stopListening: (() => void) | undefined;
  const withdrawableMargin = () => book.spareOf(desk.botBalance(pair.quote));

  return {
    buy: (spending) => {
      // Leverage multiplies the money spent: 100 at leverage 3 and a price of 50 buys 6 coins.
      const amount = roundDown(divide(spending * BigInt(leverage), desk.price()), pair.amountDecimals);
      // The amount can round down to zero. Nothing has changed by then, so the caller just gets no
      // purchase.
      if (!amount) return undefined;
      // Must be read before the trade, or `close` would compare with a profit that may already
      // include this position.
      earlierProfit = book.realizedProfit();
      // The whole balance, also read before the trade. Spending 100 of 200 at leverage 3 buys for
      // 300, so the returned leverage is 1.5.
      const margin = desk.botBalance(pair.quote);
      const purchase = book.trade({ size: amount });
      return { purchase, leverage: divide(purchase.value, margin) };
    },
    close: (purchase) => {
      const trade = book.close();
      if (trade) return { trade, profit: book.realizedProfit() - earlierProfit };
      // After a liquidation, no position is left to close, and the bot has lost all its money.
      const lostMargin = desk.invested() + earlierProfit - purchase.fee;
      // With 1000 invested, 50 earned earlier and a purchase fee of 2, the lost margin is 1048.
      const liquidation = book.takeover(lostMargin);
      return liquidation && { trade: liquidation, profit: resultOf([purchase, liquidation]) };
    },
    watchStops: () => {
      const totalProfit = totalProfitOf(desk, [book]);
      // A function, so that each call uses the investment at that time, which transfers can
      // change. A ratio of -0.1 on 1000 gives -100.
      const levelAt = (ratio: Money) => () => multiply(desk.invested(), ratio);
      const profitRatio = parseRatio(request.profit_stop_ratio);
      // Negative.
      const lossRatio = parseMoney(request.loss_stop_ratio);
      // A missing ratio or one of 0 sets no stop.
      if (profitRatio) totalProfit.when('above', levelAt(profitRatio), () => desk.end('profit_stop'));
      if (lossRatio) totalProfit.when('below', levelAt(lossRatio), () => desk.end('loss_stop'));
      stopListening = endOnLiquidation(positions, desk, [book]);
    },
    uncreditedProfit: book.unrealizedProfit,
    // Does nothing if `watchStops` has not run.
    stopListening: () => stopListening?.(),
    record: () => ({ market: 'perpFutures', trade_type: 'futures', leverage: String(leverage) }),
    coinRecord: () => {
      // Purchases are negative.
      const cashFlow = sumOf(desk.trades, ({ side, value }) => (side === 'buy' ? -value : value));
      // After buying for 300, selling for 330 and buying for 200, the cash flow is -170 and this
      // is 200. `amount_settle` is then -30, and the sum is -200.
      const openValue = multiply(book.size(), book.entry());
      return {
        leverage: String(leverage),
        qty_long: formatMoney(book.size()),
        amount_long: formatMoney(cashFlow),
        // The app adds this to `amount_long`, and gets the purchase value of the open position as a negative amount.
        amount_settle: formatMoney(-cashFlow - openValue),
        maint_price: formatMoney(book.liquidationPrice(desk.botBalance(pair.quote))),
      };
    },
    actions: {
      /** Adds or removes margin. */
      transfer: (body) => {
        const { amount } = readTransfer(body);
        const maximum = withdrawableMargin();
        // Withdrawals are negative amounts: -50 is rejected if only 40 can be withdrawn.
        if (-amount > maximum) throw aboveMaximumError(maximum);
        return moveMoney(positions, desk, 'margin', amount);
      },
    },
    lists: {
      idle_funds: () => ({
        idle_funds: [{ coin: pair.quote, transferable: formatMoney(withdrawableMargin()) }],
      }),
    },
  };
};
