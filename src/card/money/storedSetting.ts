import { useState } from 'react';
import { filter, map, type Observable, tap } from 'rxjs';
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
 * that the phone has stored (under the key `list`), then the current setting.
 */
export const storedSetting = <Setting>(
  list: Parameters<typeof emitStoredFirst>[0],
  { card_id }: Pick<CardKey, 'card_id'>,
  { key, queryFn }: { key: ServerQuery<Setting>['key']; queryFn: () => Observable<Setting> },
): ServerQuery<StoredSetting<Setting>> => {
  const query: ServerQuery<StoredSetting<Setting>> = {
    // Not `key` itself, under which the setting is also cached without `isFromServer`.
    key: [...key, 'kept'],
    queryFn: () => {
      // The first time, the stored copy is from the last visit. When polling, it is the server's previous response.
      const isStoredCopyFromServer = queries.read(query)?.isFromServer ?? false;
      let hasServerResponded = false;
      const request = queryFn().pipe(
        tap(() => {
          hasServerResponded = true;
        }),
        map((setting) => ({ card_id, setting })),
      );
      return emitStoredFirst(list, request).pipe(
        // The phone stores the setting of one card only, which can be another one.
        filter((stored) => stored.card_id === card_id),
        map(({ setting }) => ({ setting, isFromServer: hasServerResponded || isStoredCopyFromServer })),
      );
    },
  };
  return query;
};

/** Loads a setting for the page that edits it, and keeps it up to date. */
export const useStoredSetting = <Setting>(...args: Parameters<typeof storedSetting<Setting>>) =>
  useQuery({ ...storedSetting(...args), refetchInterval: 10_000 });

/**
 * Remembers on which values the user's edits are based, as polling replaces `latest` in the meantime. In `displayed`, edited fields
 * have their values from before the first edit, or as last saved. All others follow `latest`. Before saving, `changeCard` compares
 * `displayed` with the server's setting, to detect changes by other devices.
 */
export const useDisplayedSetting = <Setting extends object>(latest: Setting) => {
  const [valuesBeforeEdit, setValuesBeforeEdit] = useState<Partial<Setting>>({});
  return {
    displayed: { ...latest, ...valuesBeforeEdit },
    recordEdit: (name: keyof Setting) =>
      setValuesBeforeEdit((previous) => ({ [name]: latest[name], ...previous })),
    recordSaved: (saved: Setting) =>
      setValuesBeforeEdit((previous) => {
        const newValues = { ...previous };
        for (const name in previous) newValues[name] = saved[name];
        return newValues;
      }),
  };
};
