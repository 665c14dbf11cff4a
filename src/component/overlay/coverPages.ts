import { createLiveValue } from '@/base/store/liveValue';
import { Constants } from '@/platform/constants';

const dialogs = createLiveValue(0);
const useDialogs = dialogs.use;

/** The screen readers of phones read on behind a dialog: while one is open, the pages are kept from them. */
export const coverPages = () => {
  dialogs.set(dialogs.get() + 1);
  return () => dialogs.set(dialogs.get() - 1);
};

/** Browsers go by what calls itself modal. */
export const useArePagesCovered = () => useDialogs() > 0 && Constants.os !== 'web';
