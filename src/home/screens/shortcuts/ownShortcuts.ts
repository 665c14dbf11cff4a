import { map, type Observable, tap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { promotedVisibilityIn, useHomeQuickForcePushKeys } from './promotedShortcuts';
import { defaultShortcuts } from './shortcutKeys';

/** The servers call the shortcuts "kingkong". */
export const shortcutsUrl = () => `${hosts().balanceApiHostV2}/kingkong`;

/** Requests the user's shortcuts. Emits undefined if the user has never saved any. */
export const requestShortcuts = (): Observable<string[] | undefined> =>
  sendQuery(shortcutsUrl(), {}, { authType: AuthType.AccessAndSpot }).pipe(
    map((response) => {
      const { kingkong_config: entries } = toRecordOrEmpty(response);
      return Array.isArray(entries)
        ? toRecordList(entries).flatMap(({ tag }) => toOptionalText(tag) ?? [])
        : undefined;
    }),
  );

/** Each user's shortcuts are also stored on the phone, to show them at once. For guests, they are stored only there. */
const storageKeyOf = (userId = '') => `${LocalStorageKey.KEY_HOME_SHORTCUTS}${userId}`;

const store = (userId: string | undefined, keys: readonly string[]) =>
  StorageUtils.setString(storageKeyOf(userId), keys.join());

const queryKey = ['shortcuts'];

/** Loads the user's shortcuts, and stores them for the next start. Users who have never saved any get the default ones. */
export const loadShortcuts = (userId: string | undefined) =>
  requestShortcuts().pipe(tap((keys) => store(userId, keys ?? defaultShortcuts)));

/** Applies the saved shortcuts. The refresh also replaces a pending request, whose response would be outdated. */
export const applySavedShortcuts = (userId: string | undefined, keys: readonly string[]) => {
  store(userId, keys);
  void queries.refresh(queryKey);
};

/** Keys of the user's shortcuts, in their order. Undefined while loading. */
export const useOwnShortcuts = (): readonly string[] | undefined => {
  const userId = useAccountInfoUserId();
  const storedText = useStoredText(storageKeyOf(userId));
  const isFirstLoadOnPhone = storedText === undefined;
  const { editKeys: savePromotedVisibility } = useHomeQuickForcePushKeys();
  const { isLoading } = useQuery({
    key: queryKey,
    queryFn: () =>
      loadShortcuts(userId).pipe(
        tap((keys) => {
          // The home page also shows the shortcuts that the app promotes, until the user removes them. Those that are missing in the
          // saved list were removed on another phone.
          if (keys && isFirstLoadOnPhone) savePromotedVisibility(promotedVisibilityIn(keys));
        }),
      ),
    staleTime: 5 * minute,
    enabled: userId !== undefined,
  });
  if (storedText !== undefined) return storedText.split(',');
  return isLoading ? undefined : defaultShortcuts;
};
