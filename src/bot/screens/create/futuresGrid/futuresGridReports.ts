import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { report } from '@/network/report/analytics';

/** Reports the selected direction, for some kinds of futures grids only. */
export const reportTab = (key: string, tab: string) => {
  const page = { LOAN_GRID: 'margin', LEVERAGE_GRID: 'leverage' }[key];
  if (page) report(`${page}_gridbot_${tab}_click`);
  else if (tab === GridV4FuturesCreatedOrderTrendTab.hedging)
    report('futures_gridbot_setting_hedging', { source: 'app' });
};

/** Reports whether a hedged grid trades, or only preserves the value of its coins. */
export const reportHedge = (isFullyHedged: boolean) =>
  report(`hedgingbot_${isFullyHedged ? 'cross' : 'grid'}_click`, { source: 'app' });

/** Reports that the user creates a grid with suggested settings. */
export const reportSuggestedGrid = (symbol: ExchangeSymbol) => {
  const coin = USStocksTokenUtils.isUSStocksTokenFuture(symbol) ? 'ustoken' : 'coin';
  report(`futures_bot_${coin}_createpage_ai_click`, { source: 'app' });
};
