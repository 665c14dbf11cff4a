/*
 * Shows the selected shortcuts in a sortable grid, and below it the groups from which users add
 * more. The selection belongs to the parent: each drag, removal or addition calls `onChange` with
 * a new list of keys, which comes back as `selectedKeys`. Nothing is saved here.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Sortable from 'react-native-sortables';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { handleStyle, longPressDelay } from '@/component/list/dragHandle';
import { HomeGridItem } from '@/home/screens/shortcuts/HomeGridItem';
import { columns, type QuickFeature, QuickFeatureGroup } from '@/home/screens/shortcuts/QuickFeatureGroup';
import { HomeQuickBadge, HomeQuickPlaceholderItem, HomeQuickResetItem } from './cells';

interface Props {
  /**
   * The titles serve as React keys below, so they have to differ.
   */
  groups: readonly { title: string; items: readonly QuickFeature[] }[];
  /** Keys of the user's shortcuts, in their order. */
  selectedKeys: readonly string[];
  /** Maximum number of shortcuts. */
  maxCount: number;
  /**
   * Receives the complete new selection, not just the change.
   */
  onChange: (selectedKeys: string[]) => void;
  onReset: () => void;
}

/** Wraps a cell that can't be dragged, and that stays in place while the user drags another one. */
const fixedCell = (cell: ReactNode) => <Sortable.Handle mode="fixed-order">{cell}</Sortable.Handle>;

/** Edits the shortcuts of the home page: users drag their own into order, remove them, and add others. */
export const HomeQuickEdit = memo(({ groups, selectedKeys, maxCount, onChange, onReset }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Hidden shortcuts are left out, so a selected key that belongs to one gets no cell in the grid.
  const all = groups.flatMap(({ items }) => items).filter(({ hidden }) => !hidden);
  // Keeps the order of `selectedKeys`. For a key without a visible shortcut, `?? []` makes
  // `flatMap` add nothing.
  const selectedShortcuts = selectedKeys.flatMap((key) => all.find((item) => item.key === key) ?? []);
  // With a maximum of 8 and 5 displayed shortcuts, 3 places are free. A selection above the
  // maximum gives 0.
  const freeCount = Math.max(0, maxCount - selectedShortcuts.length);
  // Texts stand for free places and the reset button.
  const cells = [
    ...selectedShortcuts,
    ...Array.from({ length: freeCount }, (_, index) => `free/${index}`),
    'reset',
  ];

  // With `customHandle`, a drag can only start on a `Sortable.Handle`, so `renderItem` wraps each
  // kind of cell in one. Dragging needs a long press, which leaves short taps to the badges. When
  // a drag ends, the texts are dropped from the new order, so that only keys of shortcuts reach
  // `onChange`.
  return (
    <GestureHandlerRootView>
      <View style={style.box}>
        <Sortable.Grid
          columns={columns}
          rowGap={16}
          data={cells}
          customHandle
          dragActivationDelay={longPressDelay}
          keyExtractor={(cell) => (typeof cell === 'string' ? cell : cell.key)}
          onDragEnd={({ data }) =>
            onChange(data.flatMap((cell) => (typeof cell === 'string' ? [] : cell.key)))
          }
          renderItem={({ item }) => {
            // Has to come before the next check, which takes any other text for a free place.
            if (item === 'reset') return fixedCell(<HomeQuickResetItem onPress={onReset} />);
            if (typeof item === 'string') return fixedCell(<HomeQuickPlaceholderItem />);
            return (
              <Sortable.Handle style={handleStyle}>
                <HomeGridItem
                  icon={item.icon}
                  title={item.title}
                  badge={
                    <HomeQuickBadge
                      type="remove"
                      label={st('home_quick_remove', { name: item.title })}
                      onPress={() => onChange(selectedKeys.filter((key) => key !== item.key))}
                    />
                  }
                />
              </Sortable.Handle>
            );
          }}
        />
      </View>
      {groups.map(({ title, items }) => (
        <QuickFeatureGroup key={title} title={title} items={items}>
          {(item) => {
            // Once the last place is taken, the add badges disappear from all groups, until the
            // user removes a shortcut.
            const canAdd = freeCount > 0 && !selectedKeys.includes(item.key);
            // No `action` is passed, so tapping the shortcut itself doesn't open it during
            // editing. Only the badge reacts.
            return (
              <HomeGridItem
                icon={item.icon}
                title={item.title}
                badge={
                  canAdd && (
                    <HomeQuickBadge
                      type="add"
                      label={st('home_quick_add', { name: item.title })}
                      onPress={() => onChange([...selectedKeys, item.key])}
                    />
                  )
                }
              />
            );
          }}
        </QuickFeatureGroup>
      ))}
    </GestureHandlerRootView>
  );
});

const styles = createStyles((t) => ({
  box: {
    marginHorizontal: 16,
    marginTop: 16,
    paddingVertical: 16,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
  },
}));
