import { map } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

/** A pair that is about to be listed. */
export interface PendingSymbol {
  base: string;
  quote: string;
  /** When it begins to be traded, in milliseconds. */
  online_at: number;
}

/** Something that the exchange does for a newly listed pair. */
export interface SymbolActivity {
  activity_id?: number | string;
  banner?: unknown;
  popup?: unknown;
}

const get = (path: string, data?: Record<string, unknown>) =>
  Network.get<unknown>({ url: `${getHostConfig().lApi}${path}`, data, authType: AuthType.None });

const isPending = (value: unknown): value is PendingSymbol =>
  isRecord(value) &&
  typeof value.base === 'string' &&
  typeof value.quote === 'string' &&
  typeof value.online_at === 'number';

const listOf = (reply: unknown): unknown[] =>
  isRecord(reply) && Array.isArray(reply.list) ? reply.list : [];

export const getSymbolPendingList = () =>
  get('/symbol_pending_list').pipe(map((reply) => listOf(reply).filter(isPending)));

/** What is known of a pair's listing; nothing for a pair of which none is announced. */
export const getPendingSymbolResponseData = (base: string, quote: string) =>
  get('/symbol', { base, quote }).pipe(map((reply) => (isPending(reply) ? reply : undefined)));

export const getSymbolActivityList = (base: string, quote: string) =>
  get('/symbol_activity_list', { base, quote }).pipe(
    map((reply) => {
      const id = isRecord(reply) ? reply.activity_id : undefined;
      const activity_id = typeof id === 'number' || typeof id === 'string' ? id : undefined;
      return listOf(reply)
        .filter(isRecord)
        .map((activity): SymbolActivity => ({ ...activity, activity_id }));
    }),
  );
