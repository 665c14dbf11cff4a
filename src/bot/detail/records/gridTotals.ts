import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';

interface GridTotals {
  coin: string;
  /** Profit of all listed trades, including withdrawn and reinvested profit. */
  total?: number;
  /** Number of trades within 24 hours, and since the start. */
  today?: number;
  all?: number;
  /** Amounts that explain the difference between the total, the listed trades and the profit on the bot's card. */
  differences: readonly { title: string; amount: number }[];
}

/** `trend`: selects one side of a hedge. Without it, hedges only have the numbers of trades. */
export const gridTotals = (bot: ExchangeOrder, trend?: 'long' | 'short'): GridTotals => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const side = trend && hedge?.[trend];
  const futures = side ?? bot.exchangeGridV4FuturesOrder;
  const spot = gridOf(bot);
  const { trx_24h: today, trx_history: all } = side ?? hedge ?? futures ?? spot ?? {};
  const count = { today, all };
  const { quote } = bot;
  // `gridProfitOriginal` is the profit of all trades, before withdrawals and reinvestments.
  if (futures) {
    return {
      ...count,
      coin: quote,
      total: futures.gridProfitOriginal,
      differences:
        hedge?.long && hedge.short
          ? [{ title: $st('bot_records_both_sides'), amount: hedge.gridProfit }]
          : [],
    };
  }
  if (!spot) return { ...count, coin: quote, differences: [] };
  const total = spot.gridProfit;
  if (gridCoinOf(bot, spot) === quote) return { ...count, coin: quote, total, differences: [] };
  // This grid counts its profit in the base coin, but its trades in the quote coin (`gridProfitOriginal`).
  const quoteTitle = $st('bot_records_in_coin', { coin: quote });
  return {
    ...count,
    coin: bot.baseDisplay,
    // Converted at the latest price, so the profit is wrong if that is unknown.
    total: spot.latestPrice > 0 ? total : undefined,
    differences: [{ title: quoteTitle, amount: spot.gridProfitOriginal }],
  };
};
