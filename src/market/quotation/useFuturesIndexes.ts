import { throttleTime } from 'rxjs';
import type { FuturesIndex } from './FIndexWebSocket';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';
import type { PairItem } from './PairItem';
import { useLatest } from './useLatest';

const none: FuturesIndex[] = [];

/** The indexes of some perpetual pairs, refreshed once in an interval of milliseconds while enabled. */
export const useFuturesIndexes = (
  pairs: readonly PairItem[],
  enabled: boolean,
  interval: number,
): FuturesIndex[] =>
  useLatest(JSON.stringify(pairs), enabled && pairs.length > 0, () =>
    getGlobalQuotationSocketMgr()
      .getFIndexWebSocket()
      .getFIndexObservableBatch(pairs)
      .pipe(throttleTime(interval, undefined, { leading: true, trailing: true })),
  ) ?? none;
