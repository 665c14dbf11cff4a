import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FigureTexts } from './OrderFigureRows';

interface Props {
  name: string;
  value: string;
  /** Rendered below the value, for narrow rows. */
  note?: string;
  onPress: () => void;
}

/** Shows the selected value. A tap opens the sheet that changes it. */
export const ChoiceRow = ({ name, value, note, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="button" hitSlop={{ top: 4, bottom: 4 }} onPress={onPress} style={style.row}>
      <View style={style.texts}>
        <View style={style.figure}>
          <FigureTexts name={name} value={value} />
        </View>
        {note && <Text style={style.note}>{note}</Text>}
      </View>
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
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  texts: { flex: 1 },
  // If both don't fit into one line, the value wraps below its name.
  figure: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', columnGap: 4 },
  note: { ...font.tag, textAlign: 'right', color: t.secondary },
}));
