import { createLiveValue } from '@/base/store/liveValue';

/** Bottom edge of the notices at the top of the screen, or 0 without notices. Toasts appear below it. */
const noticesEnd = createLiveValue(0);
export const setNoticesBottom = noticesEnd.set;
export const useNoticesBottom = noticesEnd.use;
