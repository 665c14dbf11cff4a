import BottomSheet, {
  type BottomSheetBackdropProps,
  useBottomSheetTimingConfigs,
} from '@gorhom/bottom-sheet';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Platform, type ScrollViewProps, StyleSheet, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Easing, ReduceMotion } from 'react-native-reanimated';
import { blockLastPress, useBlockLastPress } from '@/component/button/guardedPress';
import { TapGuard } from '@/component/button/TapGuard';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { LoadingContext } from '@/component/loading/loadingContext';
import { DialogView } from '@/component/overlay/DialogView';
import { Constants } from '@/platform/build/constants';
import type { SheetOptions } from './appSheet';
import { FittingScroll } from './FittingScroll';
import { useFollowKeyboard } from './followKeyboard';
import { SheetClosingContext, SheetContext } from './sheetContext';
import { SheetLoadError } from './SheetLoadError';
import { SheetLoading } from './SheetLoading';
import { StartClosing, WaitForHeight } from './sheetMotion';
import {
  BSNormalBackground,
  BSNormalHandle,
  DragHandle,
  renderCustomBackdrop,
  SheetBackdrop,
  sheetHandleHeight,
} from './sheetParts';
import { SheetScroll } from './SheetScrollView';
import { useFittingHeight } from './useFittingHeight';
import { useSheetFunctions } from './useSheetFunctions';

/** Backdrop that doesn't close the sheet when it is tapped. */
const LockedBackdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props, false);

/** Vertical movement in pixels before the sheet follows the finger. Horizontal gestures belong to the content. */
const dragThreshold: [number, number] = [-10, 10];
/** No movement is that long, so the content can't drag the sheet. */
const unreachableThreshold: [number, number] = [-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER];

/** Browsers scroll a focused control into view, which would lift the sheet and leave a gap below it. `clip` prevents that. */
const clipped = { overflowX: 'clip', overflowY: 'clip' } as ViewStyle;

interface BodyProps {
  isOpen: boolean;
  isLeaving: boolean;
  goBack: () => void;
  height: number;
  onHeight: (height: number) => void;
  children: ReactNode;
}

const SheetBody = ({ isOpen, isLeaving, goBack, height, onHeight, children }: BodyProps) => (
  <DialogView
    onEscape={goBack}
    // Ignores a second tap on the button that has closed the sheet.
    pointerEvents={isLeaving ? 'none' : 'auto'}
    // The library's container adopts a new height slowly, and shrinks while the keyboard is open.
    style={{ height, flexShrink: isOpen ? 1 : 0 }}
    onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
    {...useFollowKeyboard()}
  >
    <ErrorBoundary name="sheet" Problem={SheetLoadError}>
      <TapGuard
        // Once the sheet has opened, the new value makes its buttons ignore taps for a moment.
        positionKey={isOpen ? 'open' : ''}
      >
        {children}
      </TapGuard>
    </ErrorBoundary>
  </DialogView>
);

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
 * Then it rises (`isOpen`). If that takes long, a loading indicator appears meanwhile.
 */
export const SheetView = ({ children, options, closesOnBack = true, ...props }: Props) => {
  const { isClosing, onClosed } = props;
  const { isLocked = false, enableBackdrop = true, asksFirst = false } = options ?? {};
  const { dismissOnPanDown = !asksFirst && !isLocked } = options ?? {};
  const [isOpen, setOpen] = useState(false);
  /** Closed by the user or the content, while `isClosing` is set by the caller. */
  const [isDismissed, setDismissed] = useState(false);
  /** The sheet is closing, or was closed before it has opened. */
  const isLeaving = isClosing || isDismissed;
  const motion = useBottomSheetTimingConfigs({
    duration: 200,
    easing: Easing.out(Easing.cubic),
    reduceMotion: ReduceMotion.System,
  });
  const handleClosed = useEffectEvent(onClosed);
  // A sheet that is closed before it has opened has no closing animation.
  useEffect(() => {
    if (isLeaving && !isOpen) handleClosed();
  }, [isOpen, isLeaving]);
  useBlockLastPress(isLeaving);
  // The sheet becomes visible only now, as its content is measured first.
  useEffect(() => {
    if (isOpen) blockLastPress();
  }, [isOpen]);

  const { isLate } = useLoadTimeout(300);
  const isLoadingShown = !isOpen && isLate;
  /**
   * Whether the user can see the sheet or its loading indicator. Before that, taps outside don't close it: they were meant for the
   * page, such as the second half of a double click on the button that opens the sheet.
   */
  const isVisible = useRef(false);
  useEffect(() => {
    isVisible.current = isOpen || isLoadingShown;
  }, [isOpen, isLoadingShown]);

  // The content reports its heights and loading indicators to `meter`. `height` is calculated from these, and undefined until the
  // content has loaded.
  const { meter, height, maxHeight } = useFittingHeight(isLeaving, options?.scrollingHeight);
  // Scroll view for the content. Created once, as a new function would render the scrolled content again.
  const [renderScroll] = useState(() => (scroll: ScrollViewProps) => (
    <FittingScroll {...scroll} report={meter.report} />
  ));

  const { sheetFunctions, goBack, isDraggable } = useSheetFunctions({
    isLocked,
    asksFirst,
    closesOnBack,
    isLeaving,
    close: () => setDismissed(true),
  });
  // Also created once, as a new component would replace the backdrop on each render. `sheetFunctions` never changes.
  const [Backdrop] = useState(() => (backdrop: BottomSheetBackdropProps) => (
    <SheetBackdrop
      {...backdrop}
      onPressed={() => {
        if (isVisible.current) sheetFunctions.requestClose?.();
      }}
    />
  ));
  const CurrentBackdrop = isLocked ? LockedBackdrop : Backdrop;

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
        index={isOpen ? 0 : -1}
        snapPoints={[height ?? maxHeight]}
        enableDynamicSizing={false}
        // Keeps high sheets below the status bar when the keyboard lifts them.
        topInset={Constants.safeTop}
        enablePanDownToClose={dismissOnPanDown}
        enableContentPanningGesture={options?.enableContentPanningGesture ?? true}
        activeOffsetY={isDraggable ? dragThreshold : unreachableThreshold}
        // Always off for the library's own handle, which would be blocked together with the content. `DragHandle` replaces it.
        enableHandlePanningGesture={false}
        backdropComponent={enableBackdrop ? CurrentBackdrop : undefined}
        backgroundComponent={BSNormalBackground}
        handleComponent={options?.enableHandlePanningGesture === false ? BSNormalHandle : DragHandle}
        onClose={onClosed}
      >
        {/* These two render nothing: they start the opening and the closing animation once the library is ready for it. */}
        {height !== undefined && !isOpen && <WaitForHeight height={height} onApplied={() => setOpen(true)} />}
        {isOpen && isLeaving && <StartClosing />}
        <SheetContext value={sheetFunctions}>
          <SheetScroll value={renderScroll}>
            <LoadingContext value={meter.startLoading}>
              <SheetBody
                isOpen={isOpen}
                isLeaving={isLeaving}
                goBack={goBack}
                height={(height ?? maxHeight) - sheetHandleHeight}
                onHeight={(body) => meter.report({ body })}
              >
                <SheetClosingContext value={isLeaving}>{children}</SheetClosingContext>
              </SheetBody>
            </LoadingContext>
          </SheetScroll>
        </SheetContext>
      </BottomSheet>
    </GestureHandlerRootView>
  );
};
