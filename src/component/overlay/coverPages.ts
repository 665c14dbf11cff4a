import { useEffect, useState } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { Constants } from '@/platform/build/constants';

/** Sheets and dialogs, the latest last. */
const covers = createLiveValue<readonly symbol[]>([]);
const useCovers = covers.use;

/** Browsers go by what calls itself modal. The screen readers of phones read on behind it. */
const readOn = () => Constants.os !== 'web';

/** While a sheet or a dialog is open, the pages are kept from screen readers. */
export const useArePagesCovered = () => useCovers().length > 0 && readOn();

/** For sheets and dialogs: covers what was there before. Tells whether something has opened since. */
export const useCover = (): boolean => {
  const [own] = useState(() => Symbol('cover'));
  useEffect(() => {
    covers.set([...covers.get(), own]);
    return () => covers.set(covers.get().filter((cover) => cover !== own));
  }, [own]);
  const all = useCovers();
  return all.includes(own) && all.at(-1) !== own && readOn();
};
