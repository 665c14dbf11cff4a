import { type ReactNode, useEffect, useEffectEvent, useId, useRef } from 'react';
import {
  KeyboardAvoidingView,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import type { Theme } from '@/base/theme/theme';
import { createStyles } from '@/base/theme/styles';
import { onBackButton } from '@/platform/backButton';
import { holdFocus } from '@/platform/holdFocus';
import { DialogTitleId } from './dialogTitle';
import { FirstSeen } from '../button/FirstSeen';
import { useMeantPress, useRestLastPress } from '../button/meantPress';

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
  const titleId = useId();
  const box = useRef<View>(null);
  useEffect(() => holdFocus(box.current), []);
  const opacity = useSharedValue(0);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useEffect(() => {
    opacity.set(withTiming(1, { duration: 200, reduceMotion: ReduceMotion.System }));
  }, [opacity]);
  const goBack = useEffectEvent(() => {
    onCancel?.();
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);
  useRestLastPress();
  const { onPress } = useMeantPress(onCancel);
  return (
    <Animated.View style={[own.screen, fading]}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={onPress}
        style={[StyleSheet.absoluteFill, { backgroundColor: theme.themeShape.colors.backdrop }]}
      />
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={own.room}>
        <View ref={box} role="dialog" aria-modal aria-labelledby={titleId} style={[own.box, style]}>
          <DialogTitleId value={titleId}>
            <FirstSeen>{children}</FirstSeen>
          </DialogTitleId>
        </View>
      </KeyboardAvoidingView>
    </Animated.View>
  );
};

const styles = createStyles((t) => ({
  screen: StyleSheet.absoluteFill,
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  box: {
    width: '100%',
    maxWidth: 360,
    maxHeight: '85%',
    borderRadius: 12,
    backgroundColor: t.card,
    overflow: 'hidden',
    // On a dark page the dimming alone does not set it apart.
    borderWidth: t.isDark ? 1 : 0,
    borderColor: t.frame,
  },
}));
