import { lockedPercent } from '@/bot/card/faces/futuresGrids';
import { dataOf, hasPrices } from '@/bot/card/life';
import { latestPrice } from '@/bot/futuresGrid/latestPrice';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { amounts, defineRecord } from '@/trade_api/orders/fields';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import { percentOf } from '@/trade_api/profit/figures';
import { TradeUtils } from '@/trade_api/orders/TradeUtils';

/** What a bot has gained in all, and that as percent of what was invested. */
export interface Gain {
  profit: number;
  percent: number;
}

/** The coins of a locked grid are counted in dollars. */
const gainOfLocked = (bot: ExchangeOrder, grid: FuturesGridOrder): Gain | undefined => {
  const coinPrice = Number(latestPrice({ base: bot.quote, quote: 'USDT' }) ?? 0);
  const percent = lockedPercent(bot, grid, coinPrice);
  return percent === undefined ? undefined : { percent, profit: (grid.usdt_investment * percent) / 100 };
};

const readPurchases = defineRecord(amounts('profit', 'totalInvest'));
/** Plans that buy again and again are valued by their server. */
const isPlan = ({ orderType }: ExchangeOrder) => orderType === 'aip' || orderType === 'enhanced_aip';

/** Nothing while the prices of what it holds aren't known, and for kinds that only their server can value. */
export const gainOf = (bot: ExchangeOrder): Gain | undefined => {
  if (isPlan(bot)) {
    const { profit, totalInvest } = readPurchases(dataOf(bot));
    return { profit, percent: percentOf(profit, totalInvest) };
  }
  if (!hasPrices(bot)) return undefined;
  const grid = bot.exchangeGridV4FuturesOrder;
  if (grid?.locked_order) return gainOfLocked(bot, grid);
  const records = [TradeUtils.getInnerOrder(bot), bot.exchangeMTGOrder, bot.exchangeCopyBotOrder?.group_info];
  for (const record of records)
    if (record && 'totalProfit' in record && 'totalProfitPercent' in record) {
      const { totalProfit: profit, totalProfitPercent: percent } = record;
      if (typeof profit === 'number' && typeof percent === 'number') return { profit, percent };
    }
  return undefined;
};
