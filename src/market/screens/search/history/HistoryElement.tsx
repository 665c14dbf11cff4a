/*
 * Shows an item of the search history as a pill with one line of text, which runs one callback on
 * a press and, if given, another on a long press.
 */
import { Text, useWindowDimensions } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  itemName: string;
  onPress: () => void;
  /** Removes the item from the history. */
  onLongPress?: () => void;
}

/** Button for an item of the search history. */
export const HistoryElement = ({ itemName, onPress, onLongPress }: Props) => {
  const style = useStyle(styles);
  const { width } = useWindowDimensions();
  // The height of 34 and 5 above and below give a touch height of 44. Half the window's width is
  // the limit, so a longer name is cut off.
  return (
    <TouchableOpacity
      hitSlop={{ top: 5, bottom: 5 }}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[style.pill, { maxWidth: width / 2 }]}
    >
      <Text numberOfLines={1} style={style.name}>{` ${itemName} `}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  pill: {
    height: 34,
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 17,
    backgroundColor: t.bgSub,
  },
  name: { ...font.label, color: t.accentSub },
}));
