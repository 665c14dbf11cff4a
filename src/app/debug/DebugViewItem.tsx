/*
 * Draws a pressable row of the debug page with a title, an optional description and an arrow. What
 * a press or long press does is up to the caller; without a handler the row is still drawn but
 * does nothing.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  desc?: string;
  action?: () => void;
  onLongPress?: () => void;
}

export const DebugViewItem = ({ title, desc, action, onLongPress }: Props) => {
  const style = useStyle(styles);
  return (
    <Pressable role="button" onPress={action} onLongPress={onLongPress} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.desc} numberOfLines={1}>
        {desc}
      </Text>
      <ForwardArrow size={20} color={useTheme().secondarySub} />
    </Pressable>
  );
};

/**
 * `desc` takes the remaining width even when it is empty, which keeps the arrow at the right edge.
 */
const styles = createStyles((t) => ({
  row: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    gap: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: t.divider,
  },
  title: { fontSize: 14, color: t.accent },
  desc: { flex: 1, fontSize: 12, color: t.secondary },
}));
