import { Text } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GlobalHairLineWidth } from '@/component/layout/lines';

interface Props {
  itemName: string;
  onPress: () => void;
}

/** Button for an item of the search history in pickers. The search page uses the larger `HistoryElement`. */
export const HistoryItem = ({ itemName, onPress }: Props) => {
  const style = useStyle(styles);
  return (
    // The height of 22 and this area are a touch target of 44.
    <TouchableOpacity hitSlop={{ top: 11, bottom: 11 }} onPress={onPress} style={style.chip}>
      <Text numberOfLines={1} style={style.name}>
        {itemName}
      </Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  chip: {
    height: 22,
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: corner.tag,
    borderWidth: GlobalHairLineWidth,
    borderColor: t.frame,
  },
  name: { ...font.label, color: t.accentSub },
}));
