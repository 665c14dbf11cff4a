import { $st } from '@/base/texts/translate';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { takenOutOf } from '@/trade_api/profit/takenOut';

interface GridTotals {
  coin: string;
  /** What all pairs of the list have earned, also what was taken out since or put to work again. */
  total?: number;
  /** Trades of the last day, and of its whole life. */
  today?: number;
  all?: number;
  /** By what the total differs from the profit on the bot's card. */
  differences: readonly { title: string; amount: number }[];
}

const sum = (...values: number[]) => SafeDecimal.sum(0, ...values).toNumber();

/** What counts as invested since. */
const putToWork = (amount: number) =>
  amount === 0 ? [] : [{ title: $st('bot_records_reinvestments'), amount }];

/** `trend`: one side of a hedge. */
export const gridTotals = (bot: ExchangeOrder, trend?: 'long' | 'short'): GridTotals => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const side = trend && hedge?.[trend];
  const futures = side ?? bot.exchangeGridV4FuturesOrder;
  const spot = gridOf(bot);
  const { trx_24h: today, trx_history: all } = side ?? hedge ?? futures ?? spot ?? {};
  const count = { today, all };
  const { quote } = bot;
  if (futures) {
    const sides = [hedge?.long, hedge?.short].flatMap((one) => one?.gridProfitOriginal ?? []);
    const both = { title: $st('bot_records_both_sides'), amount: sum(...sides) };
    return {
      ...count,
      coin: quote,
      total: futures.gridProfitOriginal,
      differences: [...(sides.length > 1 ? [both] : []), ...putToWork(hedge ? 0 : futures.profitReinvest)],
    };
  }
  if (!spot) return { ...count, coin: quote, differences: [] };
  const total = sum(spot.gridProfit, takenOutOf(bot));
  if (spot.earnCoin !== bot.base) return { ...count, coin: quote, total, differences: [] };
  // In coins it is worth as many as the price says; its pairs are told in money.
  const inMoney = $st('bot_records_in_coin', { coin: quote });
  return {
    ...count,
    coin: bot.baseDisplay,
    total: spot.latestPrice > 0 ? total : undefined,
    differences: [{ title: inMoney, amount: spot.gridProfitOriginal }],
  };
};
