/*
 * Lays out a name, its current value and an arrow as one button. FigureTexts returns a fragment,
 * so both texts are direct children of this row and share its gap.
 */
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FigureTexts } from './FootFigures';

interface Props {
  name: string;
  value: string;
  onPress: () => void;
}

/** What is chosen; a tap opens the sheet that changes it. */
export const ChoiceRow = ({ name, value, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="button" hitSlop={{ top: 4, bottom: 4 }} onPress={onPress} style={style.row}>
      <FigureTexts name={name} value={value} />
      <ForwardArrow size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * The height of 36 and the hitSlop of 4 above and below let taps land within 44.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 36,
    paddingHorizontal: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
