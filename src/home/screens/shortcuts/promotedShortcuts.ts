import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { parseStored } from '@/network/store/json';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { promotedShortcuts } from './shortcutKeys';

// The app promotes some shortcuts: the home page shows them in addition to those that the user has selected, until the user removes
// them.

/** Promoted shortcuts by key; false if the user has removed one. */
type PromotedVisibility = Readonly<Record<string, boolean>>;

/** Returns which promoted shortcuts a saved selection contains. The user has removed the missing ones. */
export const promotedVisibilityIn = (savedKeys: readonly string[]): PromotedVisibility =>
  Object.fromEntries(promotedShortcuts.map((key) => [key, savedKeys.includes(key)]));

/**
 * The promoted shortcuts that the user hasn't removed (`forceKeys`), and a function to update them. Stored separately for each user
 * of the phone.
 */
export const useHomeQuickForcePushKeys = () => {
  const userId = useAccountInfoUserId() ?? '';
  const storageKey = `${LocalStorageKey.HOME_QUICK_ACCESS_FORCE_PUSH_VISIBLE}${userId}`;
  const visible = parseStored<PromotedVisibility>(useStoredText(storageKey));
  return {
    forceKeys: promotedShortcuts.filter((key) => visible?.[key] !== false),
    /** Stores which ones the user has removed: a result of `promotedVisibilityIn`. */
    editKeys: (next: PromotedVisibility) => StorageUtils.setObject(storageKey, next),
  };
};
