/*
 * Shows a text with an arrow at the end of the row, all of it one link that calls `onPress`.
 */
import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Leads on to what belongs to the sheet: records, say. */
export const LinkRow = ({ text, onPress }: { text: string; onPress: () => void }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="link" onPress={onPress} style={style.row}>
      <Text style={style.text}>{text}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * A long text shrinks and wraps instead of pushing the arrow out of the row. The minimum height
 * keeps a short one easy to tap.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
}));
