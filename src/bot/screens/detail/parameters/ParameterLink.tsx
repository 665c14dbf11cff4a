/*
 * Shows a title and its value in a row that is always a button with an arrow, as `onPress` is
 * required here.
 */
import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  value: string;
  onPress: () => void;
}

/** A parameter that can be changed. */
export const ParameterLink = ({ title, value, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * In a row 300 wide, the title takes at most 186. After the arrow of 16 and two gaps of 8, at
 * least 82 remain for the value, so a long title can't push it out.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, maxWidth: '62%', fontSize: 14, lineHeight: 20, color: t.accentSub },
  value: {
    flex: 1,
    textAlign: 'right',
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
