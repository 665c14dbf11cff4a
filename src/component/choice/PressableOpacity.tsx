import { type Ref, useState } from 'react';
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from 'react-native';

interface Props extends Omit<PressableProps, 'style'> {
  ref?: Ref<View>;
  activeOpacity?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * A pressable that fades while pressed, starting from the opacity of its style. `TouchableOpacity` ignores a press if the page has
 * just moved another button below the finger. This one doesn't, so it only suits harmless actions, such as opening a page.
 */
export const PressableOpacity = ({
  activeOpacity = 0.5,
  style,
  disabled,
  onPressIn,
  onPressOut,
  ...props
}: Props) => {
  const [isPressed, setPressed] = useState(false);
  const flat = StyleSheet.flatten(style) ?? {};
  const handlers: PressableProps = disabled
    ? {}
    : {
        onPressIn: (event) => {
          setPressed(true);
          onPressIn?.(event);
        },
        onPressOut: (event) => {
          setPressed(false);
          onPressOut?.(event);
        },
      };
  const opacity = isPressed && !disabled ? activeOpacity : (flat.opacity ?? 1);
  return <Pressable {...props} {...handlers} disabled={disabled} style={{ ...flat, opacity }} />;
};
