import { Subscription, timer } from 'rxjs';
import { fetchPairsBatch, type GridStrategy } from './aiStrategies';
import type { PairEntry } from './pairEntries';

/** The server takes so many pairs at once, and the list grows by about so many strategies. */
const batchSize = 10;
const pageSize = 10;
const typingPause = 200;
/** Few pairs of a long list may have strategies: the rest waits until the user reads on. */
const mostBatches = 5;

export interface StrategySearch {
  strategies: readonly GridStrategy[];
  /** Nothing is known yet. */
  isLoading: boolean;
  /** More is on its way. */
  isStrategyFilling: boolean;
}

export const noStrategies: StrategySearch = { strategies: [], isLoading: false, isStrategyFilling: false };

/** Finds the strategies of some pairs, page by page, and tells of each step. */
export const startStrategySearch = (pairs: readonly PairEntry[], tell: (search: StrategySearch) => void) => {
  let strategies: readonly GridStrategy[] = [];
  let asked = 0;
  let isBusy = pairs.length > 0;
  let request = Subscription.EMPTY;

  const fill = (wanted: number, batches: number) => {
    isBusy = strategies.length < wanted && asked < pairs.length && batches > 0;
    tell({ strategies, isLoading: isBusy && !strategies.length, isStrategyFilling: isBusy });
    if (!isBusy) return;
    const batch = pairs.slice(asked, asked + batchSize);
    asked += batchSize;
    request = fetchPairsBatch(batch, (found) => {
      strategies = [...strategies, ...found];
      fill(wanted, batches - 1);
    });
  };

  tell({ strategies, isLoading: isBusy, isStrategyFilling: isBusy });
  const pause = timer(typingPause).subscribe(() => fill(pageSize, mostBatches));
  return {
    loadMore: () => {
      // At their end, nothing new is told: the list would ask again, without an end.
      if (!isBusy && asked < pairs.length) fill(strategies.length + pageSize, mostBatches);
    },
    stop: () => {
      pause.unsubscribe();
      request.unsubscribe();
    },
  };
};
