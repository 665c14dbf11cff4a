import { useEffect, useEffectEvent } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useSafeRoute } from '@/base/route/routeHooks';
import { ExtendFirstTab } from '@/market/screens/list/marketLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { SearchCoinFromPage } from '@/market/screens/picker/SearchCoinFromPage';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';

const { PREP, BOT_FUTURE_GRID, BOT_HEDGE_FUTURE_GRID, BOT_MARTINGALE, BOT_BONUS_AI_SELECTOR } =
  SearchCoinFromPage;
const bots = new Set<unknown>([BOT_FUTURE_GRID, BOT_HEDGE_FUTURE_GRID, BOT_MARTINGALE]);
const coinMarginedTabs = new Set<unknown>([
  TickerPageName.FUTURE_COIN_STANDARD,
  ExtendFirstTab.FUTURE_COINCOIN,
]);

/** Whether a picker offers tokens of US stocks, and its position in reports. Pickers without a position aren't reported. */
export const stockEntryOf = ({ from, tab }: SymbolPickerParams) => {
  // The page for trading futures. Coin-margined pairs include no stocks, but their picker is reported, too.
  if (from === PREP) return { hasStocks: !coinMarginedTabs.has(tab), position: 'app_trade_future_tab' };
  if (bots.has(from)) return { hasStocks: true, position: 'app_coin_select' };
  return { hasStocks: from === BOT_BONUS_AI_SELECTOR, position: undefined };
};

/** Returns whether to offer tokens of US stocks. Reports once that the page was opened. */
export const useStockEntry = (params: SymbolPickerParams): boolean => {
  const { hasStocks, position } = stockEntryOf(params);
  const vip = useAccountInfo().membership?.vipLevel;
  const route = useSafeRoute()?.name;
  const { from = '' } = params;
  const report = useEffectEvent((reportedPosition: string) =>
    DataReportTool.reportEvent('xstock_entry_show', [DATA_REPORT_CHANNEL.enumFirebase], {
      position: reportedPosition,
      vip,
      from,
      route,
    }),
  );
  useEffect(() => {
    if (position) report(position);
  }, [position]);
  return hasStocks;
};
