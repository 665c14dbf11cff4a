import { Subscription, timer } from 'rxjs';
import { fetchPairsBatch, type GridStrategy } from './aiStrategies';
import type { PairEntry } from './pairEntries';

/** Maximum number of pairs per request. */
const batchSize = 10;
/** Number of strategies to load at a time. */
const pageSize = 10;
/** Milliseconds. */
const debounceTime = 200;
/** Limits the requests per page, as most pairs of a long list may have no strategies. */
const maxBatches = 5;

export interface StrategySearch {
  strategies: readonly GridStrategy[];
  /** The first strategies are loading. */
  isLoading: boolean;
  /** Strategies are loading, the first or further ones. */
  isStrategyFilling: boolean;
  /** Error of the last failed request. Its strategies are missing. */
  error?: unknown;
}

export const noStrategies: StrategySearch = { strategies: [], isLoading: false, isStrategyFilling: false };

/** Loads the strategies of some pairs page by page. Calls `onChange` with each new state. */
export const startStrategySearch = (
  pairs: readonly PairEntry[],
  onChange: (search: StrategySearch) => void,
) => {
  let strategies: readonly GridStrategy[] = [];
  let requestedPairs = 0;
  let isBusy = pairs.length > 0;
  let request = Subscription.EMPTY;
  let lastError: unknown;

  /** Requests batch after batch, until `targetCount` strategies are loaded in total. */
  const fill = (targetCount: number, remainingBatches: number) => {
    isBusy = strategies.length < targetCount && requestedPairs < pairs.length && remainingBatches > 0;
    const isLoading = isBusy && !strategies.length;
    onChange({ strategies, isLoading, isStrategyFilling: isBusy, error: lastError });
    if (!isBusy) return;
    const batch = pairs.slice(requestedPairs, requestedPairs + batchSize);
    requestedPairs += batchSize;
    // Called once, also after a failure: then with an empty list.
    request = fetchPairsBatch(batch, (found, error) => {
      strategies = [...strategies, ...found];
      lastError = error ?? lastError;
      fill(targetCount, remainingBatches - 1);
    });
  };

  onChange({ strategies, isLoading: isBusy, isStrategyFilling: isBusy });
  const pause = timer(debounceTime).subscribe(() => fill(pageSize, maxBatches));
  return {
    loadMore: () => {
      // Don't emit an unchanged state at the end: rendering the list would call `loadMore` again, in an endless loop.
      if (!isBusy && requestedPairs < pairs.length) fill(strategies.length + pageSize, maxBatches);
    },
    stop: () => {
      pause.unsubscribe();
      request.unsubscribe();
    },
  };
};
