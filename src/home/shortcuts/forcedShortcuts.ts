import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { parseStored } from '@/network/store/json';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { forcedShortcuts } from './shortcutKeys';

/** By key, whether the user has left a shortcut where it was put; so it is until they take it out. */
type Visible = Readonly<Record<string, boolean>>;

/** Whoever has saved a choice has taken out what isn't in it, on whichever phone. */
export const visibleIn = (chosen: readonly string[]): Visible =>
  Object.fromEntries(forcedShortcuts.map((key) => [key, chosen.includes(key)]));

/** The shortcuts that are put forward and that the user hasn't taken out. Each user of the phone has taken out others. */
export const useHomeQuickForcePushKeys = () => {
  const userId = useAccountInfoUserId() ?? '';
  const place = `${LocalStorageKey.HOME_QUICK_ACCESS_FORCE_PUSH_VISIBLE}${userId}`;
  const visible = parseStored<Visible>(useStoredText(place));
  return {
    forceKeys: forcedShortcuts.filter((key) => visible?.[key] !== false),
    editKeys: (next: Visible) => StorageUtils.setObject(place, next),
  };
};
