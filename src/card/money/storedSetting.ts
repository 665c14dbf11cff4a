import { filter, map, type Observable } from 'rxjs';
import type { CardKey } from '@/card/requests';
import { emitStoredFirst } from '@/card/storedCards';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

interface StoredSetting<Setting> {
  setting: Setting;
  /** False for the phone's copy from the last visit, which can be outdated: the user must not edit it. */
  isFromServer: boolean;
}

/**
 * Query for a setting of a card, such as its spending limits. So that the page shows something at once, it first emits the copy
 * that the phone has stored under `storageKey`, then the current setting.
 */
export const storedSetting = <Setting>(
  storageKey: Parameters<typeof emitStoredFirst>[0],
  { card_id }: Pick<CardKey, 'card_id'>,
  { key, queryFn }: { key: ServerQuery<Setting>['key']; queryFn: () => Observable<Setting> },
): ServerQuery<StoredSetting<Setting>> => {
  const query: ServerQuery<StoredSetting<Setting>> = {
    // Not `key` itself, under which the setting is also cached without `isFromServer`.
    key: [...key, 'kept'],
    queryFn: () => {
      // When polling, the stored copy is the server's previous response, no longer the copy from the last visit.
      const isCopyFromThisVisit = queries.read(query)?.isFromServer ?? false;
      let response: { card_id: string; setting: Setting } | undefined;
      const request = queryFn().pipe(
        map((setting) => {
          response = { card_id, setting };
          return response;
        }),
      );
      return emitStoredFirst(storageKey, request).pipe(
        // The phone stores the setting of one card only, which can be another one.
        filter((emitted) => emitted.card_id === card_id),
        map((emitted) => {
          const isCopy = emitted !== response;
          return { setting: emitted.setting, isFromServer: !isCopy || isCopyFromThisVisit };
        }),
      );
    },
  };
  return query;
};

/** Loads a setting for the page that edits it, and keeps it up to date. */
export const useStoredSetting = <Setting>(...args: Parameters<typeof storedSetting<Setting>>) =>
  useQuery({ ...storedSetting(...args), refetchInterval: 10_000 });
