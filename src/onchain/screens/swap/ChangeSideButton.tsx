/*
 * Draws a small square icon button that only reports presses through `onPress`; the exchange of
 * the tokens and the position, passed as `style`, are left to the caller.
 */
import ArrowDownUp from 'lucide-react-native/icons/arrow-down-up';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
}

/** Swaps the paid and the received token. */
export const ChangeSideButton = ({ style, onPress }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity aria-label={st('onchain_swap_turn')} hitSlop={7} onPress={onPress} style={style}>
      <View style={ownStyle.square}>
        <ArrowDownUp size={12} strokeWidth={2.5} color={accent} />
      </View>
    </TouchableOpacity>
  );
};

/**
 * The border lies inside the 30 by 30 box, so 24 by 24 remain within it. With the `hitSlop` of 7
 * on each side, the touch area is 44 by 44.
 */
const styles = createStyles((t) => ({
  square: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderRadius: 6,
    borderColor: t.bg,
    backgroundColor: t.fill,
  },
}));
