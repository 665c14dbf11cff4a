import { useEffect, useEffectEvent, useState } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useSafeRoute } from '@/base/route/routeHooks';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { DynamicTickerPageView, type TickerListProps } from '../../list/DynamicTickerPageView';
import { mostTradedFirst } from '../../list/listSorting';
import { TickerPageName } from '../../list/TickerPageName';
import { tagAll } from '../../list/tickerTags';
import { symbolsOfPage } from '../list/symbolsOfPage';
import { type ListPlace, listShownEvent } from './listShownEvent';
import { SwitchableType } from './MarketType';

export interface TickerPageViewProps
  extends ListPlace, Pick<TickerListProps, 'focused' | 'isFutures' | 'favMenus'> {}

/** Tells the reports of a list each time it comes into sight. */
const useListShownReport = (isShown: boolean, place: ListPlace) => {
  const vip = useAccountInfo().membership?.vipLevel;
  const route = useSafeRoute()?.name;
  const report = useEffectEvent(() => {
    const event = listShownEvent(place);
    if (!event) return;
    const { name, position } = event;
    const details = position ? { position, vip, route, from: '' } : undefined;
    DataReportTool.reportEvent(name, [DATA_REPORT_CHANNEL.enumFirebase], details);
  });
  useEffect(() => {
    if (isShown) report();
  }, [isShown]);
};

/** The stock tokens are listed on one page, whichever way they are traded. */
const pageOf = ({ page, tag, switchSide }: ListPlace) =>
  page === TickerPageName.RWA_US_STOCK_TOKEN && switchSide === SwitchableType.FUTURES
    ? TickerPageName.FUTURE_US_STOCK_TOKEN
    : (page ?? tag ?? tagAll);

/** The pairs of a page or a tag of the market. */
export const TickerPageView = ({ focused, isFutures, favMenus, ...place }: TickerPageViewProps) => {
  const [sorting, onSortingChanged] = useState(mostTradedFirst);
  const page = pageOf(place);
  const symbols = symbolsOfPage(page, useSymbolDataV2());
  useListShownReport(focused, place);
  return (
    <DynamicTickerPageView
      {...{ focused, isFutures, favMenus, sorting, onSortingChanged, symbols }}
      menuId={page}
    />
  );
};
