import { map, of, switchMap } from 'rxjs';
import { dataOf, defineRecord, id, idOf, recordsOf, requireList, time } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** A pair that is about to be listed, and when it begins to be traded: `NaN` while that isn't told. */
const readPending = defineRecord({ base: id(), quote: id(), online_at: time() });
export type PendingSymbol = ReturnType<typeof readPending>;

/** Something that the exchange does for a newly listed pair. */
export interface SymbolActivity {
  activity_id?: string;
  banner?: unknown;
  popup?: unknown;
}

const get = (path: string, data?: Record<string, unknown>) =>
  Network.get({ url: `${getHostConfig().lApi}${path}`, data, authType: AuthType.None });

const isPending = ({ base, quote }: PendingSymbol) => base !== '' && quote !== '';

export const getSymbolPendingList = () =>
  get('/symbol_pending_list').pipe(
    map((reply) => requireList(reply, 'list').map(readPending).filter(isPending)),
  );

/** What is known of a pair's listing; nothing for a pair of which none is announced. */
export const getPendingSymbolResponseData = (base: string, quote: string) =>
  get('/symbol', { base, quote }).pipe(
    map(readPending),
    switchMap((told) => {
      if (isPending(told) || told.online_at > 0) return of({ ...told, base, quote });
      // Details may not name their pair. The list does.
      return getSymbolPendingList().pipe(
        map((pairs) => pairs.find((pair) => pair.base === base && pair.quote === quote)),
      );
    }),
  );

export const getSymbolActivityList = (base: string, quote: string) =>
  get('/symbol_activity_list', { base, quote }).pipe(
    map((reply) => {
      const { activity_id, list } = dataOf(reply);
      return recordsOf(list).map((activity): SymbolActivity => ({
        ...activity,
        activity_id: idOf(activity_id),
      }));
    }),
  );
