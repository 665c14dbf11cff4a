import { TickerPageName } from '@/market/screens/list/TickerPageName';

interface Options {
  /** Keys of the tabs. */
  tabs: readonly string[];
  /** Key of the requested tab. Without it, the stored tab comes first, then the favourites, then the USDT pairs. */
  tab?: string;
  /** Prefers the USDT perpetuals to the spot pairs. */
  pickFutures?: boolean;
  hasFavourites: boolean;
  /** Index of the tab that the user selected last. Only restored on Android. */
  stored?: string;
}

/** Index of the tab that a picker opens first: 0 if the requested or stored one doesn't exist. */
export const initialPickerTab = ({ tabs, tab, pickFutures, hasFavourites, stored }: Options): number => {
  const tabIndexOf = (key: string) => Math.max(0, tabs.indexOf(key));
  if (tab) return tabIndexOf(tab);
  if (stored !== undefined) {
    const index = Number(stored);
    return Number.isInteger(index) && index >= 0 && index < tabs.length ? index : 0;
  }
  if (hasFavourites && tabs.includes(TickerPageName.PICKS)) return tabIndexOf(TickerPageName.PICKS);
  return tabIndexOf(pickFutures ? TickerPageName.FUTURE_PERPETUAL_USDT : TickerPageName.USDT);
};
