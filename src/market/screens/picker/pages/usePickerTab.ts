import { useState } from 'react';
import type { PickerTab } from '@/market/screens/picker/layout/PickerTabs';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { initialPickerTab } from './initialPickerTab';

interface Options {
  /** Key of the tab to open. */
  requestedTab?: string;
  pickFutures?: boolean;
  hasFavourites: boolean;
  /** Opens the first tab, whatever the other options are. */
  disableAutoTabFocus?: boolean;
}

/** Returns the index of the selected tab of a picker, and a function that selects another one. */
export const usePickerTab = (
  tabs: readonly PickerTab[],
  { requestedTab, pickFutures, hasFavourites, disableAutoTabFocus }: Options,
) => {
  const [index, setIndex] = useState<number>();
  const lastTabKey = pickFutures ? 'KEY_FUTURES_PICKER_TAB' : 'KEY_SPOT_PICKER_TAB';

  const findInitialTab = () => {
    if (disableAutoTabFocus) return 0;
    // iPhones and browsers don't reopen the last tab.
    const canReopenLastTab = Constants.os === 'android';
    return initialPickerTab({
      tabs: tabs.map(({ key }) => key),
      tab: requestedTab,
      pickFutures,
      hasFavourites,
      stored: canReopenLastTab ? StorageUtils.getString(lastTabKey) : undefined,
    });
  };
  // Set only once, as soon as there are other tabs than the favourites: later updates must not switch the tab.
  if (index === undefined && tabs.length > 1) setIndex(findInitialTab());

  const selectTab = (next: number) => {
    setIndex(next);
    StorageUtils.setString(lastTabKey, String(next));
  };
  return { index: index ?? 0, selectTab };
};
