import { map, of, switchMap } from 'rxjs';
import {
  defineRecord,
  id,
  requireList,
  time,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** A pair that is announced, but not traded yet. `online_at`: start of trading in milliseconds, `NaN` if not announced. */
const readPending = defineRecord({ base: id(), quote: id(), online_at: time() });
export type PendingSymbol = ReturnType<typeof readPending>;

/** A promotion for a newly listed pair. */
export interface SymbolActivity {
  activity_id?: string;
  /** Raw data of the server: see `readActivityContent`. */
  banner?: unknown;
  popup?: unknown;
}

const get = (path: string, data?: Record<string, unknown>) =>
  Network.get({ url: `${getHostConfig().lApi}${path}`, data, authType: AuthType.None });

const hasCoins = ({ base, quote }: PendingSymbol) => base !== '' && quote !== '';

export const getSymbolPendingList = () =>
  get('/symbol_pending_list').pipe(
    map((response) => requireList(response, 'list').map(readPending).filter(hasCoins)),
  );

/** Loads the listing details of a pair. Undefined if no listing is announced. */
export const getPendingSymbolResponseData = (base: string, quote: string) =>
  get('/symbol', { base, quote }).pipe(
    map(readPending),
    switchMap((details) => {
      if (hasCoins(details) || details.online_at > 0) return of({ ...details, base, quote });
      // Some announced pairs have a record without names and time. The list contains them.
      return getSymbolPendingList().pipe(
        map((pairs) => pairs.find((pair) => pair.base === base && pair.quote === quote)),
      );
    }),
  );

export const getSymbolActivityList = (base: string, quote: string) =>
  get('/symbol_activity_list', { base, quote }).pipe(
    map((response) => {
      const { activity_id, list } = toRecordOrEmpty(response);
      // The response has one id for the whole list.
      return toRecordList(list).map((activity): SymbolActivity => ({
        ...activity,
        activity_id: toOptionalId(activity_id),
      }));
    }),
  );
