import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import {
  DynamicTickerPageView as PairList,
  type TickerListProps,
} from '@/market/screens/list/DynamicTickerPageView';
import { sortByVolume } from '@/market/screens/list/listSorting';
import { marketListOf } from '@/market/screens/list/marketLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { tagAll } from '@/market/screens/list/tickerTags';
import type { ListLocation } from './listShownEvent';
import { SwitchableType } from './MarketType';
import { useListShownReport } from './useListShownReport';

export interface TickerPageViewProps
  extends ListLocation, Pick<TickerListProps, 'focused' | 'isFutures' | 'favMenus'> {
  /** Filters the pairs. */
  choose?: (symbols: readonly ExchangeSymbol[]) => readonly ExchangeSymbol[];
}

/** Name or tag of the list, also used as its `menuId`. US stock tokens are on one page, with a list each for spot and futures. */
const pageOf = ({ page, tag, switchSide }: ListLocation) =>
  page === TickerPageName.RWA_US_STOCK_TOKEN && switchSide === SwitchableType.FUTURES
    ? TickerPageName.FUTURE_US_STOCK_TOKEN
    : (page ?? tag ?? tagAll);

/** List of the pairs on a page of the market, or with a tag. */
export const TickerPageView = ({ focused, favMenus, choose, ...props }: TickerPageViewProps) => {
  const { isFutures: isFuturesProp, ...location } = props;
  const isFutures = isFuturesProp ?? location.switchSide === SwitchableType.FUTURES;
  const [sorting, onSortingChanged] = useState(sortByVolume);
  const page = pageOf(location);
  const pagePairs = marketListOf(page, useSymbolDataV2()).symbols;
  const symbols = choose?.(pagePairs) ?? pagePairs;
  useListShownReport(focused, location);
  return <PairList {...{ focused, isFutures, favMenus, sorting, onSortingChanged, symbols }} menuId={page} />;
};
