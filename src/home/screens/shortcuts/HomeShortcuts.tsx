/*
 * Shows the home page's grid of shortcuts, four to a row, and ends it with a button that opens
 * `ShortcutsPage`. `useVisibleShortcuts` supplies the ordered keys and the groups with titles,
 * icons and actions, and each key is looked up in those groups. Until the keys arrive, empty
 * circles take their places.
 */
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HomeGridItem } from './HomeGridItem';
import { ShortcutIcon } from './ShortcutIcon';
import { maxShortcuts } from './shortcutKeys';
import { useVisibleShortcuts } from './useVisibleShortcuts';

/**
 * Leaves out the last button, which is rendered in both states.
 */
const skeletonCells = Array.from({ length: maxShortcuts }, (_, index) => index);

/** The user's shortcuts, and a button for the page with all of them. */
export const HomeShortcuts = () => {
  const st = useStr();
  const style = useStyle(styles);
  // `visibleKeys` is undefined while loading.
  const { groups, visibleKeys } = useVisibleShortcuts();
  // A shortcut that is in several groups occurs here repeatedly; `find` below takes the first.
  const all = groups.flatMap(({ items }) => items);
  return (
    <View style={style.grid}>
      {visibleKeys
        ? visibleKeys.map((key) => {
            // Undefined if no group has the key. The cell is still rendered, but stays empty.
            const item = all.find((shortcut) => shortcut.key === key);
            return (
              <View key={key} style={style.cell}>
                {item && (
                  <HomeGridItem title={item.title} icon={item.icon} badge={item.badge} action={item.action} />
                )}
              </View>
            );
          })
        : skeletonCells.map((index) => (
            <View key={index} style={style.cell}>
              <HomeGridItem icon={<ShortcutIcon />} title=" " />
            </View>
          ))}
      <View style={style.cell}>
        <HomeGridItem
          icon={<ShortcutIcon icon={LayoutGrid} />}
          title={st('home_shortcuts_all')}
          action={() => navigate('ShortcutsPage')}
        />
      </View>
    </View>
  );
};

const styles = createStyles(() => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, marginTop: 12 },
  cell: { width: '25%' },
}));
