import { lockedGain } from '@/bot/card/faces/futuresGrids';
import { gainOfPurchases } from '@/bot/card/faces/recurring';
import { hasPrices } from '@/bot/card/life';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { TradeUtils } from '@/trade_api/orders/TradeUtils';

/** What a bot has gained in all, and that as percent of what was invested. */
export interface Gain {
  profit: number;
  percent: number;
}

/** Nothing while the prices of what it holds aren't known, and for kinds that only their server can value. */
export const gainOf = (bot: ExchangeOrder): Gain | undefined => {
  if (bot.orderType === 'aip' || bot.orderType === 'enhanced_aip') return gainOfPurchases(bot);
  if (!hasPrices(bot)) return undefined;
  const grid = bot.exchangeGridV4FuturesOrder;
  if (grid?.locked_order) return lockedGain(bot, grid);
  const records = [TradeUtils.getInnerOrder(bot), bot.exchangeMTGOrder, bot.exchangeCopyBotOrder?.group_info];
  for (const record of records)
    if (record && 'totalProfit' in record && 'totalProfitPercent' in record) {
      const { totalProfit: profit, totalProfitPercent: percent } = record;
      if (typeof profit === 'number' && typeof percent === 'number') return { profit, percent };
    }
  return undefined;
};
