import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface GridTotals {
  coin: string;
  /** Profit of all listed trades, including withdrawn and reinvested profit, plus the results of reduced positions. */
  total?: number;
  /** Number of trades within 24 hours, and since the start. */
  today?: number;
  all?: number;
  /** Amounts that explain the difference between the total, the listed trades and the profit on the bot's card. */
  differences: readonly { title: string; amount: number }[];
}

const sum = (...values: number[]) => SafeDecimal.sum(0, ...values).toNumber();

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
    const sides = [hedge?.long, hedge?.short].flatMap((grid) =>
      grid ? sum(grid.gridProfitOriginal, grid.profit_reduce) : [],
    );
    const sidesTotal = { title: $st('bot_records_both_sides'), amount: sum(...sides) };
    const reduced = { title: $st('bot_records_reduced'), amount: futures.profit_reduce };
    return {
      ...count,
      coin: quote,
      total: sum(futures.gridProfitOriginal, futures.profit_reduce),
      differences: [...(sides.length > 1 ? [sidesTotal] : []), ...(reduced.amount ? [reduced] : [])],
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
