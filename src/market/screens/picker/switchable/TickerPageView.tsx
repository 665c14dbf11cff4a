/*
 * Works out which page of the market a place stands for, takes the symbols of that page from the
 * catalogue, and hands them to the generic ticker list. The side matters twice: it can switch the
 * stock token page to its futures variant, and it is the default for isFutures. Sorting is state
 * of this component, so it survives a change of page or side while the component stays mounted.
 */
import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { DynamicTickerPageView, type TickerListProps } from '@/market/screens/list/DynamicTickerPageView';
import { mostTradedFirst } from '@/market/screens/list/listSorting';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { tagAll } from '@/market/screens/list/tickerTags';
import { symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';
import type { ListPlace } from './listShownEvent';
import { SwitchableType } from './MarketType';
import { useListShownReport } from './useListShownReport';

export interface TickerPageViewProps
  extends ListPlace, Pick<TickerListProps, 'focused' | 'isFutures' | 'favMenus'> {
  /** Leaves out what the user does not want to see. */
  choose?: (symbols: readonly ExchangeSymbol[]) => readonly ExchangeSymbol[];
}

/** The stock tokens are listed on one page, whichever way they are traded. */
const pageOf = ({ page, tag, switchSide }: ListPlace) =>
  page === TickerPageName.RWA_US_STOCK_TOKEN && switchSide === SwitchableType.FUTURES
    ? TickerPageName.FUTURE_US_STOCK_TOKEN
    : (page ?? tag ?? tagAll);

/** The pairs of a page or a tag of the market. */
export const TickerPageView = ({ focused, favMenus, choose, ...props }: TickerPageViewProps) => {
  const { isFutures: isWanted, ...place } = props;
  // An explicit isFutures wins, even when it is false. Without it, only the futures side counts as
  // futures, and a place with no side counts as spot.
  const isFutures = isWanted ?? place.switchSide === SwitchableType.FUTURES;
  const [sorting, onSortingChanged] = useState(mostTradedFirst);
  const page = pageOf(place);
  const listed = symbolsOfPage(page, useSymbolDataV2());
  // The filter is optional. Without it the symbols of the page are listed as they are.
  const symbols = choose?.(listed) ?? listed;
  // The report gets the place as the parent gave it, not the page that pageOf made of it.
  useListShownReport(focused, place);
  return (
    <DynamicTickerPageView
      {...{ focused, isFutures, favMenus, sorting, onSortingChanged, symbols }}
      menuId={page}
    />
  );
};
