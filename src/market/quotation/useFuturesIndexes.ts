import { throttleTime } from 'rxjs';
import type { FuturesIndex } from './FIndexWebSocket';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';
import type { PairItem } from './PairItem';
import { useLatestValue } from './useLatestValue';

const noIndexes: FuturesIndex[] = [];

/**
 * Index prices, mark prices and funding rates of several perpetuals. Empty until the first update. `interval`: minimum time
 * between updates in milliseconds.
 */
export const useFuturesIndexes = (
  pairs: readonly PairItem[],
  enabled: boolean,
  interval: number,
): FuturesIndex[] =>
  useLatestValue(JSON.stringify(pairs), enabled && pairs.length > 0, () =>
    getGlobalQuotationSocketMgr()
      .getFIndexWebSocket()
      .getFIndexObservableBatch(pairs)
      .pipe(throttleTime(interval, undefined, { leading: true, trailing: true })),
  ) ?? noIndexes;
