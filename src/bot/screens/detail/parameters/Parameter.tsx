/*
 * Shows a title and its value in one row. Whether `onPress` is passed decides if the row is a
 * plain view, or a button with an arrow.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  value: string;
  /** Opens the change of this setting, or its details. */
  onPress?: () => void;
}

/** A setting of a bot. */
export const Parameter = ({ title, value, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const texts = (
    <>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value}</Text>
    </>
  );
  // Rows without a handler must not become disabled buttons: the test of `ParametersTab` looks for
  // a button to find out whether a bot can be changed.
  if (!onPress) return <View style={style.row}>{texts}</View>;
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {texts}
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * The title wraps at 62% of the width, and the value takes the remaining space, aligned to the
 * right.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, maxWidth: '62%', ...font.body, color: t.accentSub },
  value: {
    flex: 1,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
