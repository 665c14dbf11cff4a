import {
  type BottomSheetBackdropProps,
  useBottomSheet,
  useBottomSheetGestureHandlers,
} from '@gorhom/bottom-sheet';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useGuardedPress } from '@/component/button/guardedPress';
import { wholeWindow } from '@/platform/page/wholeWindow';

interface BackdropPressProps {
  isClosedByPress?: boolean;
  /** Called instead of closing the sheet, even if `isClosedByPress` is false. */
  onPressed?: () => void;
}

/** Backdrop of a sheet. A tap closes the sheet by default. */
export const SheetBackdrop = ({
  animatedIndex,
  isClosedByPress = true,
  onPressed,
}: BottomSheetBackdropProps & BackdropPressProps) => {
  const { close } = useBottomSheet();
  const { onPress } = useGuardedPress(onPressed ?? (isClosedByPress ? () => close() : undefined));
  // The index is -1 for a closed sheet, and 0 for an open one.
  const dimming = useAnimatedStyle(() => ({
    opacity: interpolate(animatedIndex.get(), [-1, 0], [0, 0.5], Extrapolation.CLAMP),
  }));
  return (
    <Animated.View style={[wholeWindow, { backgroundColor: '#000000' }, dimming]}>
      <Pressable
        // Keyboards and screen readers use the sheet's buttons or go back.
        accessible={false}
        tabIndex={-1}
        style={StyleSheet.absoluteFill}
        onPress={onPress}
      />
    </Animated.View>
  );
};

/** `SheetBackdrop` as a function, for `backdropComponent` of the library. */
export const renderCustomBackdrop = (props: BottomSheetBackdropProps, isClosedByPress = true) => (
  <SheetBackdrop {...props} isClosedByPress={isClosedByPress} />
);

export const BSNormalBackground = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const ownStyle = useStyle(styles);
  return <View pointerEvents="none" style={[style, ownStyle.background]} />;
};

export const sheetHandleHeight = 25;

/** Handle at the top of sheets that can't be dragged. For the others, see `DragHandle`. */
export const BSNormalHandle = () => {
  const style = useStyle(styles);
  return (
    <View style={style.strip}>
      <View style={style.bar} />
    </View>
  );
};

type DragHandlers = ReturnType<typeof useBottomSheetGestureHandlers>['handlePanGestureHandler'];

const createDragGesture = ({ handleOnStart, handleOnChange, handleOnEnd, handleOnFinalize }: DragHandlers) =>
  Gesture.Pan()
    .shouldCancelWhenOutside(false)
    .onStart(handleOnStart)
    .onChange(handleOnChange)
    .onEnd(handleOnEnd)
    .onFinalize(handleOnFinalize);

/** Handle that drags the sheet. */
export const DragHandle = () => {
  const { handlePanGestureHandler } = useBottomSheetGestureHandlers();
  return (
    <GestureDetector gesture={createDragGesture(handlePanGestureHandler)}>
      <View collapsable={false}>
        <BSNormalHandle />
      </View>
    </GestureDetector>
  );
};

const styles = createStyles((t) => ({
  background: {
    backgroundColor: t.card,
    borderTopLeftRadius: 25,
    borderTopRightRadius: 25,
    // The backdrop alone isn't visible enough on dark pages.
    borderTopWidth: t.isDark ? 1 : 0,
    borderColor: t.frame,
  },
  strip: { height: sheetHandleHeight, alignItems: 'center', justifyContent: 'center' },
  bar: {
    width: 34,
    height: 5,
    borderRadius: 2.5,
    backgroundColor: t.isLight ? '#DFE2E5' : t.frame,
  },
}));
