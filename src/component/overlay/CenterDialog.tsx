import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { Animated, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useBlockLastPress, useGuardedPress } from '@/component/button/guardedPress';
import { TapGuard } from '@/component/button/TapGuard';
import { AboveKeyboard } from '@/component/page/AboveKeyboard';
import { Constants } from '@/platform/build/constants';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { onBackButton } from '@/platform/page/backButton';
import { wholeWindow } from '@/platform/page/wholeWindow';
import { DialogView } from './DialogView';

interface Props {
  theme: Theme;
  children: ReactNode;
  /** Called on a tap outside or the back button. Without it, only the dialog's own buttons close it. */
  onCancel?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A dialog in the centre of the screen, above a backdrop. */
export const CenterDialog = ({ theme, children, onCancel, style }: Props) => {
  const defaultStyle = styles(theme);
  const duration = useReducedMotion() ? 0 : 200;
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const { useNativeDriver } = Constants;
    Animated.timing(opacity, { toValue: 1, duration, useNativeDriver }).start();
  }, [opacity, duration]);
  const goBack = useEffectEvent(() => {
    onCancel?.();
    // Prevents that the back button also leaves the page.
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);
  // The second half of a double tap must not press anything in the new dialog.
  useBlockLastPress();
  const { onPress } = useGuardedPress(onCancel);
  return (
    <Animated.View style={[defaultStyle.screen, { opacity }]}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={onPress}
        style={[wholeWindow, { backgroundColor: theme.themeShape.colors.backdrop }]}
      />
      <AboveKeyboard>
        <View pointerEvents="box-none" style={defaultStyle.centered}>
          <DialogView onEscape={onCancel} style={[defaultStyle.box, style]}>
            <TapGuard>{children}</TapGuard>
          </DialogView>
        </View>
      </AboveKeyboard>
    </Animated.View>
  );
};

const styles = createStyles((t) => ({
  screen: StyleSheet.absoluteFill,
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  box: {
    width: '100%',
    maxWidth: 360,
    maxHeight: '85%',
    flexShrink: 1,
    borderRadius: corner.card,
    backgroundColor: t.card,
    overflow: 'hidden',
    // The backdrop alone isn't visible enough on dark pages.
    borderWidth: t.isDark ? 1 : 0,
    borderColor: t.frame,
  },
}));
