/*
 * Shows the user's own shortcuts in a sortable grid, and below it all groups with a badge on what
 * can still be added. It keeps no list of its own: dragging, removing and adding each hand a
 * complete new list of keys to `onChange`, and the view changes once the caller passes that list
 * back as `chosen`. Being memoized, it skips renders only while the caller passes the same arrays
 * and callbacks.
 */
import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Sortable from 'react-native-sortables';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { HomeQuickBadge, HomeQuickPlaceholderItem, HomeQuickResetItem } from './cells';
import { HomeGridItem } from './HomeGridItem';

export interface QuickFeature {
  key: string;
  title: string;
  icon: ReactNode;
  /**
   * Such an item appears neither among the user's own nor in its group.
   */
  hidden?: boolean;
}

interface Props {
  /** All shortcuts, in groups. */
  groups: { title: string; items: QuickFeature[] }[];
  /** The keys of the user's own ones, in their order. */
  chosen: string[];
  /** How many there can be. */
  most: number;
  /**
   * Gets the whole new order, not only the key that changed.
   */
  onChange: (chosen: string[]) => void;
  onReset: () => void;
}

/**
 * Shared by the sortable grid, the width of the cells and the limit on placeholders, so that the
 * rows below line up with the grid.
 */
const columns = 3;

/** Arranges the shortcuts of the home page: the user's own are dragged into order, others are added and taken out. */
export const HomeQuickEdit = memo(({ groups, chosen, most, onChange, onReset }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // One flat list for looking up keys, whatever group they are in.
  const all = groups.flatMap(({ items }) => items).filter(({ hidden }) => !hidden);
  // Follows the order of `chosen`, not that of the groups. A key without a visible item becomes an
  // empty array, which `flatMap` drops: with the keys a, x, b and no item x, this gives a and b.
  const own = chosen.flatMap((key) => all.find((item) => item.key === key) ?? []);
  // Never below 0, even if the user has more than `most`. With 9 possible and 7 shown, 2 are free,
  // so 2 placeholders stand before the reset cell. With 5 free, only 3 are drawn, and the reset
  // cell wraps into the next row.
  const free = Math.max(0, most - own.length);

  return (
    <GestureHandlerRootView>
      <View style={style.box}>
        <Sortable.Grid
          columns={columns}
          rowGap={16}
          data={own}
          keyExtractor={({ key }) => key}
          onDragEnd={({ data }) => onChange(data.map(({ key }) => key))}
          renderItem={({ item }) => (
            <HomeGridItem
              icon={item.icon}
              title={item.title}
              badge={
                <HomeQuickBadge
                  type="remove"
                  label={st('home_quick_remove', { name: item.title })}
                  onPress={() => onChange(chosen.filter((key) => key !== item.key))}
                />
              }
            />
          )}
        />
        <View style={style.row}>
          {Array.from({ length: Math.min(free, columns) }, (_, index) => (
            <View key={index} style={style.cell}>
              <HomeQuickPlaceholderItem />
            </View>
          ))}
          <View style={style.cell}>
            <HomeQuickResetItem onPress={onReset} />
          </View>
        </View>
      </View>
      {groups.map(({ title, items }) => (
        <View key={title} style={style.group}>
          <Text role="heading" style={style.title}>
            {title}
          </Text>
          <View style={style.row}>
            {items
              .filter(({ hidden }) => !hidden)
              .map((item) => {
                // Once no place is free, the add badges vanish from all items. An item that is
                // already chosen stays in its group, but without a badge.
                const canAdd = free > 0 && !chosen.includes(item.key);
                // New ones go to the end, so the order the user has made stays as it is.
                const add = () => onChange([...chosen, item.key]);
                return (
                  <View key={item.key} style={style.cell}>
                    <HomeGridItem
                      icon={item.icon}
                      title={item.title}
                      badge={
                        canAdd && (
                          <HomeQuickBadge
                            type="add"
                            label={st('home_quick_add', { name: item.title })}
                            onPress={add}
                          />
                        )
                      }
                    />
                  </View>
                );
              })}
          </View>
        </View>
      ))}
    </GestureHandlerRootView>
  );
});

const styles = createStyles((t) => ({
  box: { margin: 16, paddingVertical: 16, gap: 16, borderRadius: 12, backgroundColor: t.bgInfo },
  group: { paddingHorizontal: 16, paddingTop: 16 },
  title: { fontSize: 14, fontWeight: '600', color: t.accent, marginBottom: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  cell: { width: `${100 / columns}%` },
}));
