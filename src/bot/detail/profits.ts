import { byKind } from '@/bot/byKind';
import { dualProfitOf, loanProfitOf } from '@/bot/card/presentations/earn';
import { lockedProfitOf } from '@/bot/card/presentations/futuresGrids';
import { planProfitOf } from '@/bot/card/presentations/recurring';
import { tradeProfitOf } from '@/bot/card/presentations/singleTrades';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { TradeUtils } from '@/bot/read/TradeUtils';

/** Total profit of a bot, and its percentage of the investment: 5 is 5%. */
export interface TotalProfit {
  profit: number;
  percent: number;
}

/** How the profit of a bot type is calculated and displayed. */
interface ProfitRules {
  /** Undefined if the profit is unknown. */
  total: (bot: ExchangeOrder) => TotalProfit | undefined;
  /** Second value in the profit chart: total value or investment. */
  curve: 'worth' | 'investment';
  /** Source of the daily profit: the bot's trades, or payments to it, such as interest. */
  earnsBy: 'trades' | 'payments';
  /** Fees reduce the bought coins. Otherwise each fee is a separate cost. */
  buysCoins: boolean;
  /** The trade list contains simulated sales, which are hidden. */
  hasVirtualSales: boolean;
}

const recordedProfit = (bot: ExchangeOrder): TotalProfit | undefined => {
  // Some types have the total in another record than their main one.
  const records = [TradeUtils.getInnerOrder(bot), bot.exchangeMTGOrder, bot.exchangeCopyBotOrder?.group_info];
  for (const record of records)
    if (record && 'totalProfit' in record && 'totalProfitPercent' in record) {
      const { totalProfit: profit, totalProfitPercent: percent } = record;
      if (typeof profit === 'number' && typeof percent === 'number') return { profit, percent };
    }
  return undefined;
};

const defaultProfit: ProfitRules = {
  total: recordedProfit,
  curve: 'worth',
  earnsBy: 'payments',
  buysCoins: true,
  hasVirtualSales: false,
};
const trade: ProfitRules = { ...defaultProfit, total: tradeProfitOf };
const grid: ProfitRules = { ...defaultProfit, earnsBy: 'trades' };
const purchases: ProfitRules = { ...defaultProfit, total: planProfitOf };
const futures: ProfitRules = { ...grid, curve: 'investment', buysCoins: false };

/** `kinds.ts` shows what each type stands for. A missing type is a compile error. */
const profits = byKind<ProfitRules>({
  grid,
  gridClassic: grid,
  gridPro: grid,
  gridV3: { ...grid, hasVirtualSales: true },
  gridV4: grid,
  grid_v5: grid,
  ig: grid,
  gridShort: grid,
  gridLoan: grid,
  gridLeverage: grid,
  gridLeverageShort: grid,
  gridFuture: grid,
  future_grid_v4: {
    ...futures,
    total: (bot) => {
      const { exchangeGridV4FuturesOrder: record } = bot;
      // Lock-fund grids, whose coins can't be withdrawn for some time, are counted in dollars, others in their quote coin.
      return record.locked_order ? lockedProfitOf(bot, record) : recordedProfit(bot);
    },
  },
  future_hedge_grid: futures,
  martingale: defaultProfit,
  futures_martingale: futures,
  smart_rebalance: defaultProfit,
  smart_copy: defaultProfit,
  aip: purchases,
  enhanced_aip: purchases,
  twap: defaultProfit,
  stopLimit: defaultProfit,
  stop_limit_pro: defaultProfit,
  trailingStop: trade,
  trailingBuy: defaultProfit,
  trailingSell: defaultProfit,
  smartTrade: trade,
  futures_smart_trade: defaultProfit,
  futures_lite: defaultProfit,
  fsa: defaultProfit,
  cm_fsa: defaultProfit,
  reverse_fsa: defaultProfit,
  copy_bot: defaultProfit,
  order_group: defaultProfit,
  dual_auto: { ...defaultProfit, total: dualProfitOf },
  bitfinex_certificate: { ...defaultProfit, total: loanProfitOf },
});

/** How the profit of this bot type is calculated. For the profit itself, see `totalProfitOf`. */
export const profitRulesOf = (type: string): ProfitRules => profits(type) ?? defaultProfit;
/** Undefined if unknown. */
export const totalProfitOf = (bot: ExchangeOrder): TotalProfit | undefined => {
  const total = profitRulesOf(bot.orderType).total(bot);
  return total && !Number.isNaN(total.profit) ? total : undefined;
};
