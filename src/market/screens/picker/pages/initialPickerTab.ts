import { TickerPageName } from '@/market/screens/list/TickerPageName';

interface Options {
  /** Keys of the tabs. */
  tabs: readonly string[];
  /** Key of the requested tab. */
  tab?: string;
  pickFutures?: boolean;
  hasFavourites: boolean;
  /** Stored index of the last tab, on devices that restore it. */
  stored?: string;
}

/** Index of the tab that a picker opens first. */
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
