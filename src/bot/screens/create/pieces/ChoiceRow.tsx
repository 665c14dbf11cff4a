import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  /** As it is set; a dash where nothing is. */
  value?: string;
  onPress: () => void;
}

/** A choice of a form that is made in a sheet. */
export const ChoiceRow = ({ title, value, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value || '--'}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 0, maxWidth: '60%', fontSize: 14, lineHeight: 20, color: t.secondary },
  value: {
    flex: 1,
    textAlign: 'right',
    fontSize: 14,
    lineHeight: 20,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
