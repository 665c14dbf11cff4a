import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';

/** Figures above the list of a grid's trades. */
interface GridTotals {
  coin: string;
  /** Profit of all listed trades, including withdrawn and reinvested profit. */
  total?: number;
  /** Number of trades within 24 hours, and since the start. */
  today?: number;
  all?: number;
  /**
   * Further amounts, for users who compare the total with other figures. For one side of a hedge: the profit of both sides, as on
   * the bot's card. For grids that count their profit in the base coin: the profit in the quote coin, as in the listed trades.
   */
  differences: readonly { title: string; amount: number }[];
}

/**
 * Returns the figures of a spot or futures grid. `trend`: selects one side of a hedge, which consists of a long and a short futures
 * grid. Without it, the result for a hedge only contains the numbers of trades.
 */
export const gridTotals = (bot: ExchangeOrder, trend?: 'long' | 'short'): GridTotals => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const side = trend && hedge?.[trend];
  const futures = side ?? bot.exchangeGridV4FuturesOrder;
  const spot = gridOf(bot);
  const { trx_24h: today, trx_history: all } = side ?? hedge ?? futures ?? spot ?? {};
  const count = { today, all };
  const { quote } = bot;
  if (futures) {
    return {
      ...count,
      coin: quote,
      // As reported by the server: the profit of all trades, before withdrawals and reinvestments.
      total: futures.gridProfitOriginal,
      differences:
        hedge?.long && hedge.short
          ? [{ title: $st('bot_records_both_sides'), amount: hedge.gridProfit }]
          : [],
    };
  }
  if (!spot) return { ...count, coin: quote, differences: [] };
  // Calculated from `gridProfitOriginal`. Older grids deduct fees from it, and can convert it to the base coin.
  const total = spot.gridProfit;
  if (gridCoinOf(bot, spot) === quote) return { ...count, coin: quote, total, differences: [] };
  // This grid counts its profit in the base coin, but its trades in the quote coin.
  const quoteTitle = $st('bot_records_in_coin', { coin: quote });
  return {
    ...count,
    coin: bot.baseDisplay,
    // Converted at the latest price, so the profit is wrong if that is unknown.
    total: spot.latestPrice > 0 ? total : undefined,
    differences: [{ title: quoteTitle, amount: spot.gridProfitOriginal }],
  };
};
