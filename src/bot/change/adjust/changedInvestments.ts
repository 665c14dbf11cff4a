import { createLiveValue } from '@/base/store/liveValue';

/** The grids whose investment an adjustment has changed since the app was started. */
const changed = createLiveValue<ReadonlySet<string>>(new Set());

export const useChangedInvestments = changed.use;
export const noteChangedInvestment = (id: string) => changed.set(new Set([...changed.get(), id]));
