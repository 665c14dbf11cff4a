import { createLiveValue } from '@/base/store/liveValue';

/** Where the notices at the top of the screen end, 0 while there are none: a toast stands below them. */
const noticesEnd = createLiveValue(0);
export const setNoticesEnd = noticesEnd.set;
export const useNoticesEnd = noticesEnd.use;
