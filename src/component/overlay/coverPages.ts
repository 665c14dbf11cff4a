import { useEffect, useState } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { Constants } from '@/platform/build/constants';

/** Open sheets and dialogs, latest last. */
const covers = createLiveValue<readonly symbol[]>([]);
const useCovers = covers.use;

/** Screen readers on phones ignore `aria-modal`, so covered views must be hidden explicitly. */
const needsHiding = () => Constants.os !== 'web';

/** Whether pages must be hidden from screen readers, as a sheet or dialog is open. */
export const useArePagesCovered = () => useCovers().length > 0 && needsHiding();

/** For sheets and dialogs: covers everything below. Returns whether to hide this one from screen readers, below a later one. */
export const useCoverPages = (): boolean => {
  const [id] = useState(() => Symbol('cover'));
  useEffect(() => {
    covers.set([...covers.get(), id]);
    return () => covers.set(covers.get().filter((cover) => cover !== id));
  }, [id]);
  const allCovers = useCovers();
  // Before the effect has run, the latest cover is an older one.
  return allCovers.includes(id) && allCovers.at(-1) !== id && needsHiding();
};
