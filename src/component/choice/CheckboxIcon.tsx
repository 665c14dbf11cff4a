/*
 * Draws the box and, if it is on, the tick inside, from its props alone. The pressable row around
 * it has to provide the role and state for screen readers.
 */
import Check from 'lucide-react-native/icons/check';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

interface Props {
  isOn: boolean;
  /** Disabled. */
  isFixed?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A checkbox without label or interaction. */
export const CheckboxIcon = ({ isOn, isFixed = false, style }: Props) => {
  // Later styles win: a box that is both on and fixed takes the colours of `fixed`, and its tick
  // changes from `whiteFont` to `secondary` to match. The caller's `style` comes last and can
  // change the size.
  const defaultStyle = useStyle(styles);
  const { secondary, whiteFont } = useTheme();
  return (
    <View style={[defaultStyle.box, isOn && defaultStyle.on, isFixed && defaultStyle.fixed, style]}>
      {isOn && <Check size={12} strokeWidth={3} color={isFixed ? secondary : whiteFont} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: {
    width: 16,
    height: 16,
    borderRadius: corner.tag,
    borderWidth: 1,
    borderColor: t.outline,
    alignItems: 'center',
    justifyContent: 'center',
  },
  on: { borderColor: t.velkor, backgroundColor: t.velkor },
  fixed: { borderColor: t.divider, backgroundColor: t.divider },
}));
