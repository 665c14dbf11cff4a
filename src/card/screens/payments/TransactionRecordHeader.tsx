/*
 * Shows the name of a month as a button. It only formats the date and reports the press: choosing
 * and applying another month is up to the owner of `onPress`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useMonthText } from './filter/useMonthText';

interface Props {
  /** Any time within the month. */
  date: Date;
  /** Opens the choice of another month. */
  onPress: () => void;
  /**
   * Comes after the default style in the array, so its values win over the defaults.
   */
  style?: StyleProp<ViewStyle>;
}

/** Header of a month in the list of payments. */
export const TransactionRecordHeader = ({ date, onPress, style }: Props) => {
  const st = useStr();
  const defaultStyle = useStyle(styles);
  const { secondary } = useTheme();
  // The hook returns a formatter, which is called at once. The name is both the visible text and a
  // part of the spoken label, so the two can't differ.
  const name = useMonthText()(date);
  return (
    <TouchableOpacity
      aria-label={st('card_month_choose', { shown: name })}
      onPress={onPress}
      style={[defaultStyle.line, style]}
    >
      <Text style={defaultStyle.name}>{name}</Text>
      <ChevronDown size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 16,
    backgroundColor: t.bg,
  },
  name: { ...font.body, fontWeight: '600', color: t.accentSub },
}));
