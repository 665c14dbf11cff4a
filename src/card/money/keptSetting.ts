import { filter, map, type Observable, tap } from 'rxjs';
import type { CardKey } from '@/card/requests';
import { storedFirst } from '@/card/storedCards';
import { OutdatedError } from '@/change/checks';
import { showErrorToast } from '@/component/toast/toast';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

interface StoredSetting<Setting> {
  setting: Setting;
  /** The setting was loaded from the server. Stored copies from the last visit must not be edited. */
  isRead: boolean;
}

/** Query for a setting of a card. Emits the stored copy first, then the current setting. */
export const keptSetting = <Setting>(
  list: Parameters<typeof storedFirst>[0],
  { card_id }: Pick<CardKey, 'card_id'>,
  { key, ask }: { key: Question<Setting>['key']; ask: () => Observable<Setting> },
): Question<StoredSetting<Setting>> => {
  const query: Question<StoredSetting<Setting>> = {
    key: [...key, 'kept'],
    ask: () => {
      // When polling, the stored copy is what the server sent before.
      let isRead = queries.read(query)?.isRead ?? false;
      const request = ask().pipe(
        tap(() => {
          isRead = true;
        }),
        map((setting) => ({ card_id, setting })),
      );
      return storedFirst(list, request).pipe(
        filter((stored) => stored.card_id === card_id),
        map(({ setting }) => ({ setting, isRead })),
      );
    },
  };
  return query;
};

/** Loads a setting for the page that edits it, and keeps it up to date. */
export const useKeptSetting = <Setting>(...about: Parameters<typeof keptSetting<Setting>>) =>
  useQuery({ ...keptSetting(...about), pollEvery: 10_000 });

/**
 * Prepares a setting for saving. As the server replaces the whole setting, the current one is loaded first: another device may
 * have changed it. `make` applies the user's edits to it. If the result is invalid, the user sees an error and nothing is saved.
 */
export const settingToSave = async <Setting, Next>(
  query: Question<Setting>,
  displayed: Setting,
  make: (now: Setting) => Next,
  problemsOf: (next: Next, now: Setting) => object,
): Promise<Next | undefined> => {
  const now = await queries.fetch({ ...query, freshFor: 0 }).catch(() => displayed);
  const next = make(now);
  if (Object.keys(problemsOf(next, now)).length === 0) return next;
  showErrorToast(new OutdatedError());
  return undefined;
};
