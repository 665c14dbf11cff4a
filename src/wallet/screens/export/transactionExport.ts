import { map, type Observable } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { defineRecord, text, time } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { withTimeout } from '@/network/withTimeout';

// Users can export their transactions of a period. The server creates the file, which takes a while, and the app then offers the
// download.

/** Latest export that the user has requested. The status is missing if there is none. */
const readRecord = defineRecord({
  /** "pending" until the file is ready. */
  status: text(),
  url: text(),
  start_time: time(),
  end_time: time(),
});
export type ExportRecord = ReturnType<typeof readRecord>;

const urlOf = (action: string) => `${hosts().balanceApiHost}/export_transaction/${action}/`;

export const exportRecord = {
  key: ['wallet', 'export'],
  queryFn: () =>
    requestWithRetry(() => sendQuery(urlOf('record')), {
      name: urlOf('record'),
      maxRetryCount: 3,
    }).pipe(map(readRecord)),
};

/**
 * Reloads the latest export, and returns whether its file is being created. False if there is no response in time: the page then
 * shows the state later.
 */
export const checkFilePending = async (): Promise<boolean> => {
  try {
    const { status } = await withTimeout(queries.fetch({ ...exportRecord, staleTime: 0 }), 3000);
    return status === 'pending';
  } catch {
    return false;
  }
};

/** The latest export. Reloaded each time the page becomes visible, and regularly while the file is being created. */
export const useTransactionRecord = (): [isLoading: boolean, record: ExportRecord | undefined] => {
  const isSignedIn = useIsLogin();
  const isFocused = usePageFocused();
  const enabled = isSignedIn && isFocused;
  const { data, isLoading } = useQuery({ ...exportRecord, enabled });
  const isFilePending = data?.status === 'pending';
  // Adds polling to the same query.
  useQuery({ ...exportRecord, enabled: enabled && isFilePending, refetchInterval: 5000 });
  return [isLoading, data?.status ? data : undefined];
};

/**
 * Requests an export. Times are in milliseconds. The body is a text so that it contains only the range: `sendChange` would add the
 * request's id to an object, but adds it to the URL here.
 */
export const applyTransaction = (range: { start_time: number; end_time: number }): Observable<unknown> =>
  sendChange(urlOf('apply'), JSON.stringify(range), { headers: { 'Content-Type': 'application/json' } });
