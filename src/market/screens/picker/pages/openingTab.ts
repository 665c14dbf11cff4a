import { TickerPageName } from '@/market/screens/list/TickerPageName';

interface Question {
  /** The keys of the tabs. */
  tabs: readonly string[];
  /** The tab that the opener asks for. */
  tab?: string;
  pickFutures?: boolean;
  hasFavourites: boolean;
  /** The place of the last tab, on phones that remember it. */
  stored?: string;
}

/** The place of the tab with which a picker opens. */
export const openingTab = ({ tabs, tab, pickFutures, hasFavourites, stored }: Question): number => {
  const placeOf = (key: string) => Math.max(0, tabs.indexOf(key));
  if (tab) return placeOf(tab);
  if (stored !== undefined) {
    const place = Number(stored);
    return Number.isInteger(place) && place >= 0 && place < tabs.length ? place : 0;
  }
  if (hasFavourites && tabs.includes(TickerPageName.PICKS)) return placeOf(TickerPageName.PICKS);
  return placeOf(pickFutures ? TickerPageName.FUTURE_PERPETUAL_USDT : TickerPageName.USDT);
};
