import { filter, map, type Observable, tap } from 'rxjs';
import type { CardKey } from '@/card/requests';
import { storedFirst } from '@/card/storedCards';
import { OutdatedError } from '@/change/checks';
import { showErrorToast } from '@/component/toast/toast';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

interface Kept<Setting> {
  setting: Setting;
  /** The server has just told the setting. A copy from the last visit must not be changed. */
  isRead: boolean;
}

/** A setting of a card: at once as it was the last time, then as it is. */
export const keptSetting = <Setting>(
  list: Parameters<typeof storedFirst>[0],
  { card_id }: Pick<CardKey, 'card_id'>,
  { key, ask }: { key: Question<Setting>['key']; ask: () => Observable<Setting> },
): Question<Kept<Setting>> => {
  const question: Question<Kept<Setting>> = {
    key: [...key, 'kept'],
    ask: () => {
      // By the second time, the copy is what was read before.
      let isRead = queries.read(question)?.isRead ?? false;
      const asking = ask().pipe(
        tap(() => {
          isRead = true;
        }),
        map((setting) => ({ card_id, setting })),
      );
      return storedFirst(list, asking).pipe(
        filter((copy) => copy.card_id === card_id),
        map(({ setting }) => ({ setting, isRead })),
      );
    },
  };
  return question;
};

/** The same for the page that changes it. */
export const useKeptSetting = <Setting>(...about: Parameters<typeof keptSetting<Setting>>) =>
  useQuery({ ...keptSetting(...about), pollEvery: 10_000 });

/**
 * What is saved of a setting that goes out as a whole: what another device has changed meanwhile must not come back. `make` puts
 * its user's part into it. Where the two don't go together, its user reads that, and nothing is saved.
 */
export const settingToSave = async <Setting, Next>(
  question: Question<Setting>,
  seen: Setting,
  make: (now: Setting) => Next,
  problemsOf: (next: Next, now: Setting) => object,
): Promise<Next | undefined> => {
  const now = await queries.fetch({ ...question, freshFor: 0 }).catch(() => seen);
  const next = make(now);
  if (Object.keys(problemsOf(next, now)).length === 0) return next;
  showErrorToast(new OutdatedError());
  return undefined;
};
