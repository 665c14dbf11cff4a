import { createLiveValue } from '@/base/store/liveValue';

/** Ids of grids whose investment was changed by an adjustment since the app started. */
const changed = createLiveValue<ReadonlySet<string>>(new Set());

export const useChangedInvestments = changed.use;
export const recordInvestmentChange = (id: string) => changed.set(new Set([...changed.get(), id]));
