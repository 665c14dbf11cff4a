import type { MartingaleOrder } from '@/bot/read/martingaleRecord';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import type { SmartCopyOrder } from '@/bot/read/smartCopyRecord';
import type { FuturesSmartTradeOrder } from '@/bot/read/smartTradeRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumOf, valueAtPrice } from '@/network/number/sums';
import { percentOf } from './figures';
import type { Prices } from './prices';

// Profit of bots that can hold several coins, and of futures smart trades. Each function returns the bot's record with its profits,
// at current prices while the bot runs.

/** State and prices for which the profit is calculated. */
interface ProfitInputs {
  isRunning: boolean;
  quote: string;
  prices?: Prices;
}

interface Coin {
  base: string;
  currentBaseAmount: number;
}

/** Value of the coins in the quote coin. `NaN` if one of the prices is unknown. */
const valueOf = (coins: Coin[], { quote, prices }: ProfitInputs): number =>
  sumOf(
    coins.map(({ base, currentBaseAmount }) => {
      const price = base === quote ? 1 : prices?.get(`${base}/${quote}`)?.latest;
      return valueAtPrice(currentBaseAmount, price || Number.NaN).toNumber();
    }),
  );

/** Profit of a smart rebalance. `profit` is the realized part. */
export const _calcSRProfit = (order: SmartRebalanceOrder, inputs: ProfitInputs): SmartRebalanceOrder => {
  const { profit, totalInvest, coins } = order;
  const { isRunning } = inputs;
  const coinsValue = isRunning
    ? valueOf(coins, inputs)
    : sumOf(
        coins.map(({ closePrice, closeBaseAmount }) => valueAtPrice(closeBaseAmount, closePrice).toNumber()),
      );
  const quoteAmount = isRunning ? order.currentQuoteAmount : order.closedQuoteAmount;
  const totalProfit = coinsValue + quoteAmount - totalInvest;
  // In these records, `unRealizedProfit` is defined as the value of the coins while the bot runs, and as a profit only after closing.
  // No page displays it or its percentage: use `profit` and `totalProfit`.
  const coinsValueOrProfit = isRunning ? coinsValue : totalProfit - profit;
  return {
    ...order,
    totalProfit,
    unRealizedProfit: coinsValueOrProfit,
    profitPercent: percentOf(profit, totalInvest),
    unrealizedProfitPercent: percentOf(coinsValueOrProfit, totalInvest),
    totalProfitPercent: percentOf(totalProfit, totalInvest),
  };
};

/** Profit of a martingale. `profit` is the realized part. */
export const _calcMTGProfit = (order: MartingaleOrder, inputs: ProfitInputs): MartingaleOrder => {
  const { profit, totalInvest, currentQuoteAmount, coins } = order;
  const coinsValue = inputs.isRunning
    ? valueOf(coins, inputs)
    : sumOf(
        // Martingales have no `closeBaseAmount`: `currentBaseAmount` keeps the final amount.
        coins.map(({ closePrice, currentBaseAmount }) =>
          valueAtPrice(currentBaseAmount, closePrice).toNumber(),
        ),
      );
  const balance = coinsValue + currentQuoteAmount;
  // A running bot without any balance hasn't bought yet, and has no loss.
  const isEmpty = balance === 0 && inputs.isRunning;
  const totalProfit = isEmpty ? 0 : balance - totalInvest;
  const unRealizedProfit = totalProfit - profit;
  return {
    ...order,
    totalProfit,
    unRealizedProfit,
    profitPercent: percentOf(profit, totalInvest),
    unrealizedProfitPercent: percentOf(unRealizedProfit, totalInvest),
    totalProfitPercent: percentOf(totalProfit, totalInvest),
  };
};

/** The server calculates the profits of a smart copy. Only the percentages are added. */
export const updateFutureOrderPercentValue = (order: SmartCopyOrder): SmartCopyOrder => ({
  ...order,
  profitPercent: percentOf(order.profit, order.quoteOriginalInvestment),
  unrealizedProfitPercent: percentOf(order.unRealizedProfit, order.quoteOriginalInvestment),
  totalProfitPercent: percentOf(order.totalProfit, order.quoteOriginalInvestment),
});

export const OrderFSTCalcProfitUtils = {
  /** The loss is limited to the user's investment. Percentages refer to the first investment, without later transfers. */
  _calcFutureSmartTradeProfit: (
    order: FuturesSmartTradeOrder,
    inputs: ProfitInputs,
  ): FuturesSmartTradeOrder => {
    const { isRunning, quote, prices } = inputs;
    let openProfit = new SafeDecimal(0);
    for (const entry of isRunning ? order.portfolio : []) {
      const quantity = new SafeDecimal(entry.qty_long).plus(entry.qty_short);
      const latest = prices?.get(`${entry.base}/${quote}`)?.latest;
      if (quantity.isZero()) continue;
      // Quantities of shorts and paid amounts are negative.
      const cashFlow = new SafeDecimal(entry.amount_long).plus(entry.amount_short).plus(entry.amount_settle);
      openProfit = openProfit.plus(new SafeDecimal(latest || Number.NaN).times(quantity).plus(cashFlow));
    }
    const invested = new SafeDecimal(order.quote_invest).plus(order.transfer_in).minus(order.transfer_out);
    const unRealizedProfit = openProfit.toNumber();
    // `quote_amount` is the balance without the result of open positions.
    const total = new SafeDecimal(order.quote_amount).plus(openProfit).minus(invested).toNumber();
    // If a bonus of the exchange paid `quote_invest`, the user can only lose what they have transferred later.
    const maxLoss = order.is_bonus ? invested.minus(order.quote_invest) : invested;
    const totalProfit = Math.max(0 - maxLoss.toNumber(), total);
    return {
      ...order,
      unRealizedProfit,
      totalProfit,
      unrealizedProfitPercent: percentOf(unRealizedProfit, order.quote_invest),
      totalProfitPercent: percentOf(totalProfit, order.quote_invest),
    };
  },
};
