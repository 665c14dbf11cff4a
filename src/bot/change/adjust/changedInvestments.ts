import { createLiveValue } from '@/base/store/liveValue';

/** Ids of grids whose investment was changed by an adjustment since the app started. Their cards show a tip about it. */
const changedIds = createLiveValue<ReadonlySet<string>>(new Set());

export const useChangedInvestments = changedIds.use;
export const recordInvestmentChange = (id: string) => changedIds.set(new Set([...changedIds.get(), id]));
