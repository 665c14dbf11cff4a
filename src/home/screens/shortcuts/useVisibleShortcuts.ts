import { useOwnShortcuts } from './ownShortcuts';
import { useHomeQuickForcePushKeys } from './promotedShortcuts';
import { selectVisibleShortcuts } from './shortcutKeys';
import { useHomeQuickFeaturesSource } from './useHomeQuickFeaturesSource';

/**
 * All shortcuts in groups, and keys of shortcuts: `availableKeys` exist in this edition, `savedKeys` are saved by the user, and
 * `visibleKeys` are on the home page, including promoted ones. The last two are undefined while loading.
 */
export const useVisibleShortcuts = () => {
  const groups = useHomeQuickFeaturesSource();
  const { forceKeys: promotedKeys } = useHomeQuickForcePushKeys();
  const savedKeys = useOwnShortcuts();
  const availableKeys = new Set(groups.flatMap(({ items }) => items.map(({ key }) => key)));
  return {
    groups,
    availableKeys,
    savedKeys,
    visibleKeys: savedKeys && selectVisibleShortcuts(savedKeys, promotedKeys, availableKeys),
  };
};
