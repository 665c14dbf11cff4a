import { useHomeQuickForcePushKeys } from '@/home/shortcuts/forcedShortcuts';
import { useOwnShortcuts } from '@/home/shortcuts/ownShortcuts';
import { selectVisibleShortcuts } from '@/home/shortcuts/shortcutKeys';
import { useHomeQuickFeaturesSource } from './useHomeQuickFeaturesSource';

/** All shortcuts, and the keys of those on the home page. `shown` is undefined while loading. */
export const useVisibleShortcuts = () => {
  const groups = useHomeQuickFeaturesSource();
  const { forceKeys } = useHomeQuickForcePushKeys();
  const own = useOwnShortcuts();
  const offered = new Set(groups.flatMap(({ items }) => items.map(({ key }) => key)));
  return { groups, offered, own, shown: own && selectVisibleShortcuts(own, forceKeys, offered) };
};
