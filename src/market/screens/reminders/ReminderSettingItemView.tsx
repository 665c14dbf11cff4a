/*
 * Draws a card with a title, a description and a switch, and optionally more content below a
 * divider. The card holds no state: a press only reports `item`, and the parent has to pass
 * another `isOn` for the change to last.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { GlobalHairLineWidth } from '@/component/layout/lines';

interface Props<Item> {
  title: string;
  desc: string;
  isOn: boolean;
  /**
   * Gets the item and not the switch's new value, so the handler must work out the new state
   * itself. One handler can thus serve several rows.
   */
  onSwitchPress: (item: Item) => void;
  /** Passed to `onSwitchPress`. */
  item: Item;
  /** Shown below the row. */
  attachComponent?: ReactNode;
}

/** Row with a switch for a kind of notification. */
export const ReminderSettingItemView = <Item,>(props: Props<Item>) => {
  const { title, desc, isOn, onSwitchPress, item, attachComponent } = props;
  const style = useStyle(styles);
  return (
    <View style={style.card}>
      <View style={style.row}>
        <View style={style.texts}>
          <Text style={style.title}>{title}</Text>
          <Text style={style.desc}>{desc}</Text>
        </View>
        <VelkorSwitch
          aria-label={title}
          value={isOn}
          onValueChange={() => onSwitchPress(item)}
          style={style.switch}
        />
      </View>
      {attachComponent && (
        <>
          <View role="separator" style={style.divider} />
          {attachComponent}
        </>
      )}
    </View>
  );
};

/**
 * The scale makes the switch look smaller, but transforms don't affect layout, so it still takes
 * up its full size in the row.
 */
const styles = createStyles((t) => ({
  card: {
    borderRadius: corner.control,
    borderWidth: GlobalHairLineWidth,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  row: { minHeight: 64, padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  title: { ...font.body, color: t.accent },
  desc: { ...font.tag, color: t.secondary },
  switch: { transform: [{ scale: 0.8 }] },
  divider: { height: GlobalHairLineWidth, marginHorizontal: 12, backgroundColor: t.divider },
}));
