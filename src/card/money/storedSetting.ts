import { useState } from 'react';
import { filter, map, type Observable, tap } from 'rxjs';
import type { CardKey } from '@/card/requests';
import { emitStoredFirst } from '@/card/storedCards';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

interface StoredSetting<Setting> {
  setting: Setting;
  /** The setting was loaded from the server. Stored copies from the last visit must not be edited. */
  isFromServer: boolean;
}

/** Query for a setting of a card. Emits the copy that the phone stores in `list` first, then the current setting. */
export const storedSetting = <Setting>(
  list: Parameters<typeof emitStoredFirst>[0],
  { card_id }: Pick<CardKey, 'card_id'>,
  { key, queryFn }: { key: ServerQuery<Setting>['key']; queryFn: () => Observable<Setting> },
): ServerQuery<StoredSetting<Setting>> => {
  const query: ServerQuery<StoredSetting<Setting>> = {
    // Not `key` itself, under which the setting is also cached without `isFromServer`.
    key: [...key, 'kept'],
    queryFn: () => {
      // When polling, the stored copy is the server's last response, so it can be edited.
      let isFromServer = queries.read(query)?.isFromServer ?? false;
      const request = queryFn().pipe(
        tap(() => {
          isFromServer = true;
        }),
        map((setting) => ({ card_id, setting })),
      );
      return emitStoredFirst(list, request).pipe(
        // The phone stores the setting of one card only, which can be another one.
        filter((stored) => stored.card_id === card_id),
        map(({ setting }) => ({ setting, isFromServer })),
      );
    },
  };
  return query;
};

/** Loads a setting for the page that edits it, and keeps it up to date. */
export const useStoredSetting = <Setting>(...args: Parameters<typeof storedSetting<Setting>>) =>
  useQuery({ ...storedSetting(...args), refetchInterval: 10_000 });

/**
 * Returns a polled setting as the user saw it before editing. `changeCard` compares it with the server's, to detect changes by other
 * devices. In `displayed`, edited fields have their values from before the first edit, or as last saved. The others follow `latest`.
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
