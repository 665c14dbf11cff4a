/*
 * Draws one tappable row: a name on the left, the chosen value and an arrow on the right. It keeps
 * no state of its own, so the parent passes the current value and learns of taps through
 * `onPress`.
 */
import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  name: string;
  value: string;
  onPress: () => void;
}

/** What is chosen; a tap opens the sheet that changes it. */
export const ChoiceRow = ({ name, value, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The row is at least 36 high and `hitSlop` adds 4 above and below, so it reacts to touches over
  // 44.
  return (
    <TouchableOpacity role="button" hitSlop={{ top: 4, bottom: 4 }} onPress={onPress} style={style.row}>
      <Text numberOfLines={1} style={style.name}>
        {name}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit style={style.value}>
        {value}
      </Text>
      <ForwardArrow size={12} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 36,
    paddingHorizontal: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    borderRadius: 8,
    backgroundColor: t.fill,
  },
  name: { flexGrow: 1, flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  value: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
}));
