import { map, type Observable, tap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { dataOf, recordsOf, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { useHomeQuickForcePushKeys, visibleIn } from './forcedShortcuts';
import { usualShortcuts } from './shortcutKeys';

export const shortcutsUrl = () => `${hosts().balanceApiHostV2}/kingkong`;

/** Nothing for whoever has never chosen any. */
export const askShortcuts = (): Observable<string[] | undefined> =>
  question(shortcutsUrl(), {}, { authType: AuthType.AccessAndSpot }).pipe(
    map((reply) => {
      const { kingkong_config: chosen } = dataOf(reply);
      return Array.isArray(chosen) ? recordsOf(chosen).flatMap(({ tag }) => textOf(tag) ?? []) : undefined;
    }),
  );

/** The phone knows each user's choice, to show it at once. What guests choose stands nowhere else. */
const placeOf = (userId = '') => `${LocalStorageKey.KEY_HOME_SHORTCUTS}${userId}`;

const keep = (userId: string | undefined, keys: readonly string[]) =>
  StorageUtils.setString(placeOf(userId), keys.join());

const key = ['shortcuts'];

/** Takes over what has just been saved. An answer that was on its way is older. */
export const takeSaved = (userId: string | undefined, keys: readonly string[]) => {
  keep(userId, keys);
  void queries.refresh(key);
};

/** The keys of the user's shortcuts, in their order; nothing until they are known. */
export const useOwnShortcuts = (): readonly string[] | undefined => {
  const userId = useAccountInfoUserId();
  const kept = useStoredText(placeOf(userId));
  const { editKeys } = useHomeQuickForcePushKeys();
  const { isLoading } = useQuery({
    key,
    ask: () =>
      askShortcuts().pipe(
        tap((keys) => {
          // On a phone that is new to the user, what their list lacks was taken out elsewhere. Shortcuts that are put forward
          // later still appear.
          if (keys && kept === undefined) editKeys(visibleIn(keys));
          // Also kept for users who have never chosen any, so that the next start shows theirs at once.
          keep(userId, keys ?? usualShortcuts);
        }),
      ),
    freshFor: 5 * minute,
    enabled: userId !== undefined,
  });
  if (kept !== undefined) return kept.split(',');
  return isLoading ? undefined : usualShortcuts;
};
