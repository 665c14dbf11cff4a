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
import { Portal } from './Portal';
import { margin, maxHeightNextTo, positionNextTo, type WindowFrame } from './positionNextTo';

interface Props {
  /** Accessible name. */
  label: string;
  /** Position of the element next to which the popover opens, from `measureInApp`. */
  place: WindowFrame;
  /** Preferred side. Uses the other one if there isn't enough space. */
  side?: 'below' | 'above';
  onClose: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const PopoverBox = ({ label, place, side, onClose, style, children }: Props) => {
  const ownStyle = useStyle(styles);
  const isRightToLeft = useRightToLeft();
  const screen = useWindowDimensions();
  const [size, setSize] = useState<{ width: number; height: number }>();
  const duration = useReducedMotion() ? 0 : 120;
  const [opacity] = useState(() => new Animated.Value(0));
  // Stays invisible until its size is measured.
  const isPlaced = size !== undefined;
  useEffect(() => {
    const { useNativeDriver } = Constants;
    if (isPlaced) Animated.timing(opacity, { toValue: 1, duration, useNativeDriver }).start();
  }, [isPlaced, opacity, duration]);
  const goBack = useEffectEvent(() => {
    onClose();
    // The back button closes the popover only, not the page.
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);

  const limits = {
    top: Constants.safeTop + margin,
    bottom: screen.height - Constants.safeBottom - margin,
    width: screen.width,
  };
  const { width, height } = size ?? { width: 0, height: 0 };
  const { left, top } = positionNextTo(place, { width, height }, limits, side);
  // Uses a transform, as a layout position near the edge would reduce the width and wrap lines earlier. In languages written from
  // right to left, it starts at the right edge.
  const translateX = isRightToLeft ? left + width - screen.width : left;
  return (
    // Screen readers read `label` as its name. By default, `DialogView` is named after its heading (`aria-labelledby`), but a
    // popover has none.
    <DialogView aria-label={label} aria-labelledby={undefined} onEscape={onClose} style={ownStyle.screen}>
      <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={wholeWindow} />
      <Animated.View
        onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}
        style={[
          ownStyle.box,
          { maxWidth: screen.width - 2 * margin, maxHeight: maxHeightNextTo(place, limits) },
          style,
          { opacity, transform: [{ translateX }, { translateY: top }] },
        ]}
      >
        <ScrollView>{children}</ScrollView>
      </Animated.View>
    </DialogView>
  );
};

/** A popover next to an element of the page. It is open while mounted. */
export const Popover = (props: Props) => (
  <Portal>
    <ThemeContext
      // A portal is rendered outside of the page, whose theme can differ from the app's.
      value={useTheme()}
    >
      <PopoverBox {...props} />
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
