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
 * A pressable that fades while pressed, starting from the opacity of its style. It lacks the protection of `TouchableOpacity`
 * against misdirected presses.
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
