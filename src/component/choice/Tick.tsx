/*
 * Draws a small box, filled and with a check icon when it is on. It handles no presses and has no
 * accessible role, so the element around it must provide both.
 */
import Check from 'lucide-react-native/icons/check';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** The box that is ticked. */
export const Tick = ({ isOn, style }: { isOn: boolean; style?: StyleProp<ViewStyle> }) => {
  const own = useStyle(styles);
  const { whiteFont } = useTheme();
  return (
    <View style={[own.box, isOn && own.on, style]}>
      {isOn && <Check size={12} strokeWidth={3} color={whiteFont} />}
    </View>
  );
};

/**
 * Both states have a border of 1, so ticking the box doesn't change its size.
 */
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
}));
