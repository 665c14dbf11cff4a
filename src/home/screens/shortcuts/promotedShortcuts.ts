import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { parseStored } from '@/network/store/json';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { promotedShortcuts } from './shortcutKeys';

/** Promoted shortcuts by key; false if the user has removed one. */
type PromotedVisibility = Readonly<Record<string, boolean>>;

/** Compares a saved selection with the promoted shortcuts: missing ones were removed by the user. */
export const promotedVisibilityIn = (savedKeys: readonly string[]): PromotedVisibility =>
  Object.fromEntries(promotedShortcuts.map((key) => [key, savedKeys.includes(key)]));

/** The promoted shortcuts that the user hasn't removed. Stored separately for each user of the phone. */
export const useHomeQuickForcePushKeys = () => {
  const userId = useAccountInfoUserId() ?? '';
  const storageKey = `${LocalStorageKey.HOME_QUICK_ACCESS_FORCE_PUSH_VISIBLE}${userId}`;
  const visible = parseStored<PromotedVisibility>(useStoredText(storageKey));
  return {
    forceKeys: promotedShortcuts.filter((key) => visible?.[key] !== false),
    /** Stores a result of `promotedVisibilityIn`. */
    editKeys: (next: PromotedVisibility) => StorageUtils.setObject(storageKey, next),
  };
};
