import { type ReactNode, useEffect, useRef } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { FadeIn, ReduceMotion } from 'react-native-reanimated';
import type { Theme } from '@/app/base/theme/theme';
import { createStyles } from '@/app/base/theme/styles';
import { onBackButton } from '@/platform/backButton';
import { holdFocus } from '@/platform/holdFocus';

interface Props {
  theme: Theme;
  children: ReactNode;
  /** A tap outside, or the back button. Without it only the dialog's own buttons close it. */
  onCancel?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A box in the middle of the dimmed screen. */
export const CenterDialog = ({ theme, children, onCancel, style }: Props) => {
  const own = styles(theme);
  const box = useRef<View>(null);
  useEffect(() => holdFocus(box.current), []);
  useEffect(
    () =>
      onBackButton(() => {
        onCancel?.();
        return true;
      }),
    [onCancel],
  );
  return (
    <Animated.View entering={FadeIn.duration(200).reduceMotion(ReduceMotion.System)} style={own.screen}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={onCancel}
        style={[StyleSheet.absoluteFill, { backgroundColor: theme.themeShape.colors.backdrop }]}
      />
      <View ref={box} role="dialog" aria-modal style={[own.box, style]}>
        {children}
      </View>
    </Animated.View>
  );
};

const styles = createStyles((t) => ({
  screen: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', padding: 24 },
  box: {
    width: '100%',
    maxWidth: 360,
    maxHeight: '85%',
    borderRadius: 12,
    backgroundColor: t.dialog,
    overflow: 'hidden',
  },
}));
