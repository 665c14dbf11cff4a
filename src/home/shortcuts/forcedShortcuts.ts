import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { parseStored } from '@/network/store/json';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { forcedShortcuts } from './shortcutKeys';

/** By the key of a shortcut that was put forward: false once the user has taken it out. */
type Visible = Readonly<Record<string, boolean>>;

/** Which of the shortcuts that were put forward stand in a saved choice: the user has taken out the others. */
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
