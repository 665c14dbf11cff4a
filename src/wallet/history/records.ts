import { useEffect, useState } from 'react';
import { filter, map, merge } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { usePageFocused } from '@/base/activity/usePageActive';
import { toNumberOrZero } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { userChange$ } from '@/network/user/userChange';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { isPending, toTransaction, type WalletTransaction } from './transaction';

// "DW" stands for deposits and withdrawals.

export type DWKind = WalletTransaction['type'];

type WithTimestamp = Pick<WalletTransaction, 'timestamp'>;
/** Latest first. */
export const compareByTime = (a: WithTimestamp, b: WithTimestamp) =>
  toNumberOrZero(b.timestamp) - toNumberOrZero(a.timestamp);

/** New records can have a time up to this much earlier than known ones. */
const maxDelay = 7 * day;

/** Start time of the next request, which covers all records that can still change. */
const startTimeOf = (cachedRecords: WalletTransaction[]) => {
  const [latest] = cachedRecords;
  // With 0, the server returns all records.
  if (!latest) return 0;
  const times = [latest, ...cachedRecords.filter(isPending)].map(({ timestamp }) =>
    toNumberOrZero(timestamp),
  );
  return Math.max(0, Math.min(...times) - maxDelay);
};

const historyOf = (kind: DWKind) => {
  const key = ['wallet', 'records', kind];
  const loadRecords = () => {
    const cachedRecords = queries.read<WalletTransaction[]>({ key, queryFn: loadRecords }) ?? [];
    const start = startTimeOf(cachedRecords);
    const olderRecords = cachedRecords.filter(({ timestamp }) => timestamp < start);
    // An empty code requests the records of all coins.
    return new AssetAPIImpl()
      .fetchDepositWithdrawHistoryV2('', kind, start)
      .pipe(map((records) => [...records, ...olderRecords].toSorted(compareByTime)));
  };
  return { key, queryFn: loadRecords };
};
export const depositHistory = historyOf('deposit');

/**
 * All deposits or all withdrawals, latest first, updated by the stream while the page is visible. After an error, the list stays,
 * and `error` is set.
 */
export const useAllDWCoinsHistories = (kind: DWKind) => {
  const isFocused = usePageFocused();
  const { data, isLoading, error, refetch } = useQuery({ ...historyOf(kind), enabled: isFocused });
  useEffect(() => {
    if (!isFocused) return undefined;
    const updates = accountWebSocket.getDWObservable().pipe(
      map(toTransaction),
      filter(({ type }) => type === kind),
    );
    const subscription = merge(updates, missedUpdates$).subscribe(() => queries.refresh(historyOf(kind).key));
    return () => subscription.unsubscribe();
  }, [kind, isFocused]);
  return { records: data, isLoading, error, refetch };
};

/** Latest deposit or withdrawal from the stream; `undefined` until the first one arrives while the view is mounted. */
export const useDWWebsocket = (kind: DWKind): WalletTransaction | undefined => {
  const [latest, setLatest] = useState<WalletTransaction>();
  useEffect(() => {
    const updates = accountWebSocket.getDWObservable().pipe(
      map(toTransaction),
      filter(({ type }) => type === kind),
    );
    const signOuts = userChange$.pipe(map(() => undefined));
    const subscription = merge(updates, signOuts).subscribe(setLatest);
    return () => subscription.unsubscribe();
  }, [kind]);
  return latest?.type === kind ? latest : undefined;
};
