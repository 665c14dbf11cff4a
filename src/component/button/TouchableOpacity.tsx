import { Platform, Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

interface Props extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  /** How much of the view stays to be seen under a finger. */
  activeOpacity?: number;
}

interface KeyPress {
  key: string;
  preventDefault: () => void;
  currentTarget: { click: () => void };
}

/** In a browser the space bar presses buttons by itself, but neither ticks nor tabs nor choices. */
const spaceBar = {
  onKeyDown: (event: KeyPress) => {
    if (event.key !== ' ') return;
    event.preventDefault();
    event.currentTarget.click();
  },
};

/** What can be pressed: it pales under the finger, and tells screen readers that it is a button. */
export const TouchableOpacity = ({ style, activeOpacity = 0.7, role = 'button', ...props }: Props) => (
  <Pressable
    role={role}
    {...(Platform.OS === 'web' && role !== 'button' && !props.disabled && spaceBar)}
    {...props}
    style={({ pressed }) => [style, pressed && { opacity: activeOpacity }]}
  />
);
