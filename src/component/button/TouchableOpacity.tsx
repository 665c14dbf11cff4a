import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

interface Props extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  /** How much of the view stays to be seen under a finger. */
  activeOpacity?: number;
}

/** What can be pressed: it pales under the finger, and tells screen readers that it is a button. */
export const TouchableOpacity = ({ style, activeOpacity = 0.7, ...props }: Props) => (
  <Pressable
    role="button"
    {...props}
    style={({ pressed }) => [style, pressed && { opacity: activeOpacity }]}
  />
);
