/*
 * Draws a row with a title and a forward arrow that can be tapped as a whole. It hands its `item`
 * back to `onPress`, so a parent can use the same handler for a list of rows.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/**
 * `Item` is inferred from the `item` prop, which gives the handler's parameter the matching type.
 */
interface Props<Item> {
  title: string;
  /**
   * May be left out; a tap then has no effect.
   */
  onPress?: (item: Item) => void;
  item: Item;
}

/** Row that opens other settings. */
export const NotificationCenterSettingItemArrow = <Item,>({ title, onPress, item }: Props<Item>) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={() => onPress?.(item)} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <ForwardArrow size={20} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 18, paddingVertical: 20 },
  title: { flex: 1, ...font.body, color: t.accent },
}));
