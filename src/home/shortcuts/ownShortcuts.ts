import { map, type Observable, tap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { dataOf, recordsOf, textOf } from '@/network/answer/fields';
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
          // Only a phone that doesn't know them yet learns it so: what is put forward later still comes.
          if (keys && kept === undefined) editKeys(visibleIn(keys));
          // Whoever has chosen none waits no longer for theirs than others.
          keep(userId, keys ?? usualShortcuts);
        }),
      ),
    freshFor: 300_000,
    enabled: userId !== undefined,
  });
  if (kept !== undefined) return kept.split(',');
  return isLoading ? undefined : usualShortcuts;
};
