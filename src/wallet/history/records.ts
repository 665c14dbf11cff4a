import { useEffect, useState } from 'react';
import { filter, map, merge } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { usePageFocused } from '@/base/activity/usePageActive';
import { numberOf } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { userChange$ } from '@/network/user/userChange';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { DWRecordStatus, toTransaction, type WalletTransaction } from '@/wallet/terms';

// What has come in and gone out.

export type DWKind = WalletTransaction['type'];

const ends: ReadonlySet<unknown> = new Set([
  DWRecordStatus.complete,
  DWRecordStatus.failed,
  DWRecordStatus.canceled,
  DWRecordStatus.returned,
]);
/** Whether something can still become of it. */
export const isUnderWay = ({ status }: Pick<WalletTransaction, 'status'>): boolean => !ends.has(status);

type Timed = Pick<WalletTransaction, 'timestamp'>;
export const latestFirst = (a: Timed, b: Timed) => numberOf(b.timestamp) - numberOf(a.timestamp);

/** A record can come late, with a time before that of others. */
const mayBeLateBy = 7 * day;

/** Only what can have changed is asked for again: from some days before the oldest record that is under way on. */
const firstToAsk = (known: WalletTransaction[]) => {
  const times = [known[0], ...known.filter(isUnderWay)].map((record) => numberOf(record?.timestamp));
  return Math.max(0, Math.min(...times) - mayBeLateBy);
};

const historyOf = (kind: DWKind) => {
  const key = ['wallet', 'records', kind];
  const ask = () => {
    const known = queries.read<WalletTransaction[]>({ key, ask }) ?? [];
    const start = firstToAsk(known);
    const settled = known.filter(({ timestamp }) => timestamp < start);
    return new AssetAPIImpl()
      .fetchDepositWithdrawHistoryV2('', kind, start)
      .pipe(map((records) => [...records, ...settled].toSorted(latestFirst)));
  };
  return { key, ask };
};
export const depositHistory = historyOf('deposit');

/**
 * All deposits or all withdrawals, the latest first. They follow the account's stream while the page is in front. After
 * a failure the list stays, and `error` says that it may be old.
 */
export const useAllDWCoinsHistories = (kind: DWKind) => {
  const isFocused = usePageFocused();
  const { data, isLoading, error, refetch } = useQuery({ ...historyOf(kind), enabled: isFocused });
  useEffect(() => {
    if (!isFocused) return undefined;
    const news = accountWebSocket.getDWObservable().pipe(
      map(toTransaction),
      filter(({ type }) => type === kind),
    );
    const following = merge(news, missedUpdates$).subscribe(() => queries.refresh(historyOf(kind).key));
    return () => following.unsubscribe();
  }, [kind, isFocused]);
  return { records: data, isLoading, error, refetch };
};

/** The latest news of a deposit or a withdrawal; nothing before the first that comes while the view is shown. */
export const useDWWebsocket = (kind: DWKind): WalletTransaction | undefined => {
  const [latest, setLatest] = useState<WalletTransaction>();
  useEffect(() => {
    const news = accountWebSocket.getDWObservable().pipe(
      map(toTransaction),
      filter(({ type }) => type === kind),
    );
    const nothing = userChange$.pipe(map(() => undefined));
    const following = merge(news, nothing).subscribe(setLatest);
    return () => following.unsubscribe();
  }, [kind]);
  return latest?.type === kind ? latest : undefined;
};
