import { byBotType } from '@/bot/byBotType';

/** How the profit of a bot type is displayed. For the profit itself, see `profit/totals`. */
interface ProfitRules {
  /** Second value in the profit chart, beside the profit: total value or investment. */
  chartBalance: 'value' | 'investment';
  /**
   * Source of the daily profit: the trades of a grid, or payments, such as the funding fees of an arbitrage bot. Has no effect for
   * types that don't list their profit by day, such as martingales.
   */
  earnsBy: 'trades' | 'payments';
  /** The trade list contains simulated sales, which are hidden. */
  hasVirtualSales: boolean;
  /** Each purchase takes further money from the user's balance. */
  keepsInvesting: boolean;
}

const defaultProfit: ProfitRules = {
  chartBalance: 'value',
  earnsBy: 'payments',
  hasVirtualSales: false,
  keepsInvesting: false,
};
const grid: ProfitRules = { ...defaultProfit, earnsBy: 'trades' };
const futures: ProfitRules = { ...grid, chartBalance: 'investment' };
const recurring: ProfitRules = { ...defaultProfit, keepsInvesting: true };

/** `kinds.ts` shows what each type stands for. A missing type is a compile error. */
const profits = byBotType<ProfitRules>({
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
  // Predecessor of `future_grid_v4`, with the records of a spot grid.
  gridFuture: grid,
  future_grid_v4: futures,
  future_hedge_grid: futures,
  martingale: defaultProfit,
  futures_martingale: futures,
  smart_rebalance: defaultProfit,
  smart_copy: defaultProfit,
  aip: recurring,
  enhanced_aip: recurring,
  twap: defaultProfit,
  stopLimit: defaultProfit,
  stop_limit_pro: defaultProfit,
  trailingStop: defaultProfit,
  trailingBuy: defaultProfit,
  trailingSell: defaultProfit,
  smartTrade: defaultProfit,
  // The next two are single positions. Unlike the charts of futures grids and martingales, theirs contain the total value.
  futures_smart_trade: defaultProfit,
  futures_lite: defaultProfit,
  fsa: defaultProfit,
  cm_fsa: defaultProfit,
  reverse_fsa: defaultProfit,
  copy_bot: defaultProfit,
  order_group: defaultProfit,
  dual_auto: defaultProfit,
  bitfinex_certificate: defaultProfit,
});

export const profitRulesOf = (type: string): ProfitRules => profits(type) ?? defaultProfit;
