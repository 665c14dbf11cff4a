import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import {
  Animated,
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  type ViewStyle,
} from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { corner } from '@/base/theme/corner';
import { createStyles, ThemeContext, useStyle, useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { onBackButton } from '@/platform/page/backButton';
import { wholeWindow } from '@/platform/page/wholeWindow';
import { DialogView } from './DialogView';
import { margin, type Place, placeBeside, roomBeside } from './placeBeside';
import { Portal } from './Portal';

interface Props {
  /** What it is about, for those who can't see it. */
  label: string;
  /** Where the part of the page stands beside which it opens. */
  place: Place;
  /** It opens there if it has room, else on the other side. */
  side?: 'below' | 'above';
  onClose: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const Box = ({ label, place, side, onClose, style, children }: Props) => {
  const own = useStyle(styles);
  const isRightToLeft = useRightToLeft();
  const screen = useWindowDimensions();
  const [size, setSize] = useState<{ width: number; height: number }>();
  const duration = useReducedMotion() ? 0 : 120;
  const [opacity] = useState(() => new Animated.Value(0));
  // What hasn't been measured yet stands at no place.
  const isPlaced = size !== undefined;
  useEffect(() => {
    const { useNativeDriver } = Constants;
    if (isPlaced) Animated.timing(opacity, { toValue: 1, duration, useNativeDriver }).start();
  }, [isPlaced, opacity, duration]);
  const goBack = useEffectEvent(() => {
    onClose();
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);

  const room = {
    top: Constants.safeTop + margin,
    bottom: screen.height - Constants.safeBottom - margin,
    width: screen.width,
  };
  const { width, height } = size ?? { width: 0, height: 0 };
  const { left, top } = placeBeside(place, { width, height }, room, side);
  // The box is moved there, not laid out there: near the edge of the screen it would break its lines earlier.
  const translateX = isRightToLeft ? left + width - screen.width : left;
  return (
    <DialogView aria-label={label} aria-labelledby={undefined} onEscape={onClose} style={own.screen}>
      <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={wholeWindow} />
      <Animated.View
        onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}
        style={[
          own.box,
          { maxWidth: screen.width - 2 * margin, maxHeight: roomBeside(place, room) },
          style,
          { opacity, transform: [{ translateX }, { translateY: top }] },
        ]}
      >
        <ScrollView>{children}</ScrollView>
      </Animated.View>
    </DialogView>
  );
};

/** What opens right beside a part of the page, above all pages. It is there for as long as it is drawn. */
export const Popover = (props: Props) => (
  <Portal>
    <ThemeContext value={useTheme()}>
      <Box {...props} />
    </ThemeContext>
  </Portal>
);

const styles = createStyles((t) => ({
  screen: StyleSheet.absoluteFill,
  box: {
    position: 'absolute',
    top: 0,
    start: 0,
    borderRadius: corner.control,
    backgroundColor: t.raised,
    boxShadow: '0 2px 16px rgba(0, 0, 0, 0.16)',
  },
}));
