import BottomSheet, { useBottomSheetTimingConfigs } from '@gorhom/bottom-sheet';
import { type ReactNode, useState } from 'react';
import { Platform, type ScrollViewProps, StyleSheet, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Easing, ReduceMotion } from 'react-native-reanimated';
import { LoadingContext } from '@/component/loading/loadingContext';
import { Constants } from '@/platform/build/constants';
import type { SheetOptions } from './appSheet';
import { FittingScroll } from './FittingScroll';
import { SheetBody } from './SheetBody';
import { SheetClosingContext, SheetContext } from './sheetContext';
import { SheetLoading } from './SheetLoading';
import { StartClosing, WaitForHeight } from './sheetMotion';
import { BSNormalBackground, BSNormalHandle, DragHandle, sheetHandleHeight } from './sheetParts';
import { SheetScroll } from './SheetScrollView';
import { useFittingHeight } from './useFittingHeight';
import { useSheetBackdrop } from './useSheetBackdrop';
import { useSheetFunctions } from './useSheetFunctions';
import { useSheetPhase } from './useSheetPhase';

/** Vertical movement in pixels before the sheet follows the finger. Horizontal gestures belong to the content. */
const dragThreshold: [number, number] = [-10, 10];
/** No movement is that long, so the content can't drag the sheet. */
const unreachableThreshold: [number, number] = [-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER];

/** Browsers scroll a focused control into view, which would lift the sheet and leave a gap below it. `clip` prevents that. */
const clipped = { overflowX: 'clip', overflowY: 'clip' } as ViewStyle;

interface Props {
  children: ReactNode;
  options?: SheetOptions;
  /** The back button closes the sheet, unless the content handles it. */
  closesOnBack?: boolean;
  /** Starts the closing animation. `onClosed` is called afterwards. */
  isClosing: boolean;
  onClosed: () => void;
}

/**
 * A single sheet, including its animations. It is rendered below the screen first, until its content has loaded and has a height.
 * Then it rises (`hasOpened`), until the user, its content or the caller closes it (`isClosing`).
 */
export const SheetView = ({ children, options, closesOnBack = true, onClosed, ...props }: Props) => {
  const { isLocked = false, enableBackdrop = true, asksFirst = false } = options ?? {};
  // With `asksFirst`, the content asks for confirmation before the sheet closes. Dragging would close it without asking.
  const { dismissOnPanDown = !asksFirst && !isLocked } = options ?? {};
  const { hasOpened, isClosing, isLoadingShown, open, close } = useSheetPhase({
    isClosedByCaller: props.isClosing,
    onClosed,
  });
  const motion = useBottomSheetTimingConfigs({
    duration: 200,
    easing: Easing.out(Easing.cubic),
    reduceMotion: ReduceMotion.System,
  });
  // The content reports its heights and loading indicators to `meter`. `height` is calculated from these, and undefined until the
  // content has loaded. Until then, the content gets the maximum height.
  const { meter, height, maxHeight } = useFittingHeight(isClosing, options?.scrollingHeight);
  const currentHeight = height ?? maxHeight;
  // Scroll view for the content. Created once, as a new function would render the scrolled content again.
  const [renderScroll] = useState(() => (scroll: ScrollViewProps) => (
    <FittingScroll {...scroll} report={meter.report} />
  ));

  const { sheetFunctions, goBack, isDraggable } = useSheetFunctions({
    isLocked,
    asksFirst,
    closesOnBack,
    isClosing,
    close,
  });
  const Backdrop = useSheetBackdrop({ isLocked, isVisible: hasOpened || isLoadingShown, sheetFunctions });

  return (
    <GestureHandlerRootView style={StyleSheet.absoluteFill} pointerEvents="box-none">
      <SheetLoading isShown={isLoadingShown} />
      <BottomSheet
        // Otherwise, screen readers would treat the whole sheet as a single element.
        accessible={false}
        accessibilityLabel=""
        accessibilityRole="none"
        keyboardBlurBehavior="restore"
        containerStyle={Platform.OS === 'web' && clipped}
        animationConfigs={motion}
        index={hasOpened ? 0 : -1}
        snapPoints={[currentHeight]}
        enableDynamicSizing={false}
        // Keeps high sheets below the status bar when the keyboard lifts them.
        topInset={Constants.safeTop}
        enablePanDownToClose={dismissOnPanDown}
        enableContentPanningGesture={options?.enableContentPanningGesture ?? true}
        activeOffsetY={isDraggable ? dragThreshold : unreachableThreshold}
        // Always off for the library's own handle, which would be blocked together with the content. `DragHandle` replaces it.
        enableHandlePanningGesture={false}
        backdropComponent={enableBackdrop ? Backdrop : undefined}
        backgroundComponent={BSNormalBackground}
        handleComponent={options?.enableHandlePanningGesture === false ? BSNormalHandle : DragHandle}
        // Called after the closing animation, also if the user has dragged the sheet down.
        onClose={onClosed}
      >
        {/* These two render nothing: they start the opening and the closing animation once the library is ready for it. */}
        {height !== undefined && !hasOpened && <WaitForHeight height={height} onApplied={open} />}
        {hasOpened && isClosing && <StartClosing />}
        <SheetContext value={sheetFunctions}>
          <SheetScroll value={renderScroll}>
            <LoadingContext value={meter.startLoading}>
              <SheetBody
                hasOpened={hasOpened}
                isClosing={isClosing}
                goBack={goBack}
                height={currentHeight - sheetHandleHeight}
                onHeight={(body) => meter.report({ body })}
              >
                <SheetClosingContext value={isClosing}>{children}</SheetClosingContext>
              </SheetBody>
            </LoadingContext>
          </SheetScroll>
        </SheetContext>
      </BottomSheet>
    </GestureHandlerRootView>
  );
};
