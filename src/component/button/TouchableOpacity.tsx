import type { ReactNode, Ref } from 'react';
import {
  type Insets,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { AcceptedMark } from './AcceptedMark';
import { useGuardedPress } from './guardedPress';
import { pressKeys } from './pressKeys';

interface Props extends Omit<PressableProps, 'style' | 'children'> {
  children?: ReactNode;
  ref?: Ref<View>;
  style?: StyleProp<ViewStyle>;
  /** Opacity while pressed. */
  activeOpacity?: number;
  /**
   * Accepts a press even if the button has just moved or appeared below the finger. For buttons that are pressed several times
   * quickly, such as the back button.
   */
  isQuick?: boolean;
}

/** Browsers ignore `hitSlop`. An invisible view enlarges the touch area. */
const TouchArea = ({ size }: { size: number | Insets }) => {
  const sides = typeof size === 'number' ? { top: size, bottom: size, left: size, right: size } : size;
  const { top = 0, bottom = 0, left = 0, right = 0 } = sides;
  return <View style={{ position: 'absolute', top: -top, bottom: -bottom, left: -left, right: -right }} />;
};

const isBrowser = Platform.OS === 'web';

/** Screen readers on phones support only "selected". */
const selectedOnPhones = (props: PressableProps & { 'aria-pressed'?: unknown; 'aria-current'?: unknown }) => {
  const { 'aria-pressed': isPressed, 'aria-current': isCurrent } = props;
  const isSelected = isPressed ?? isCurrent;
  return !isBrowser && typeof isSelected === 'boolean' && { 'aria-selected': isSelected };
};

/** Base of all pressable views. Fades while pressed, and has the role "button" by default. */
export const TouchableOpacity = (props: Props) => {
  const { style, activeOpacity = 0.7, role = 'button', isQuick = false, children, ...pressable } = props;
  const { hitSlop, disabled } = pressable;
  // `isAccepted`: the server has just accepted the button's change. For a moment, `onPress` ignores further presses.
  const { onPress, isAccepted } = useGuardedPress(pressable.onPress, isQuick);
  return (
    <Pressable
      role={role}
      // Browsers handle Enter and the space bar only for buttons.
      {...(role !== 'button' && !disabled && pressKeys)}
      {...pressable}
      {...selectedOnPhones(pressable)}
      {...(isAccepted && { 'aria-busy': true })}
      onPress={onPress}
      style={({ pressed }) => [style, pressed && { opacity: activeOpacity }]}
    >
      {isBrowser && hitSlop && !disabled ? <TouchArea size={hitSlop} /> : null}
      {children}
      {isAccepted && <AcceptedMark />}
    </Pressable>
  );
};
