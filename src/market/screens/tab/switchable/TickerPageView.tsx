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

/** Id of the list to show: the name of its page, or the tag of its pairs. */
const listIdOf = ({ page, tag, switchSide }: ListLocation) => {
  // The page of US stock tokens has a switch between spot and futures (`switchSide`), which are separate lists.
  if (page === TickerPageName.RWA_US_STOCK_TOKEN && switchSide === SwitchableType.FUTURES)
    return TickerPageName.FUTURE_US_STOCK_TOKEN;
  return page ?? tag ?? tagAll;
};

/** List of trading pairs on the market page, such as all US stock tokens. `location` determines which pairs it contains. */
export const TickerPageView = ({
  focused,
  favMenus,
  choose,
  isFutures,
  ...location
}: TickerPageViewProps) => {
  const [sorting, onSortingChanged] = useState(sortByVolume);
  const listId = listIdOf(location);
  const listPairs = marketListOf(listId, useSymbolDataV2()).symbols;
  const symbols = choose?.(listPairs) ?? listPairs;
  useListShownReport(focused, location);
  return (
    <PairList
      {...{ focused, favMenus, sorting, onSortingChanged, symbols }}
      isFutures={isFutures ?? location.switchSide === SwitchableType.FUTURES}
      menuId={listId}
    />
  );
};
