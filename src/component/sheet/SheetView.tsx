import BottomSheet, {
  type BottomSheetBackdropProps,
  useBottomSheetTimingConfigs,
} from '@gorhom/bottom-sheet';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type ScrollViewProps, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Easing, ReduceMotion } from 'react-native-reanimated';
import { deepLinkOpened$ } from '@/base/route/deepLinkOpened';
import { useBlockLastPress } from '@/component/button/guardedPress';
import { TapGuard } from '@/component/button/TapGuard';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { DialogView } from '@/component/overlay/DialogView';
import { Constants } from '@/platform/build/constants';
import { onBackButton } from '@/platform/page/backButton';
import type { SheetOptions, SnapPoint } from './appSheet';
import { FittingScroll, useFittingHeight } from './fitToContent';
import { useFollowKeyboard } from './followKeyboard';
import { SheetContext } from './sheetAround';
import { BSNormalBackground, BSNormalHandle, DragHandle, renderCustomBackdrop } from './sheetParts';
import { SheetProblem } from './SheetProblem';
import { SheetScroll } from './SheetScrollView';

const Backdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props);
const LockedBackdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props, false);

/** Vertical movement in pixels before the sheet follows the finger. Horizontal gestures belong to the content. */
const draggedFrom: [number, number] = [-10, 10];
const never: [number, number] = [-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER];

interface BodyProps {
  isLeaving: boolean;
  goBack: () => void;
  onHeight: (height: number) => void;
  children: ReactNode;
}

const SheetBody = ({ isLeaving, goBack, onHeight, children }: BodyProps) => (
  <DialogView
    onEscape={goBack}
    // Ignores a second tap on the button that has closed the sheet.
    pointerEvents={isLeaving ? 'none' : 'auto'}
    style={{ flex: 1 }}
    onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
    {...useFollowKeyboard()}
  >
    <ErrorBoundary name="sheet" Problem={SheetProblem}>
      <TapGuard>{children}</TapGuard>
    </ErrorBoundary>
  </DialogView>
);

interface Props {
  children: ReactNode;
  snapPoints?: SnapPoint[];
  options?: SheetOptions;
  /** The back button closes the sheet, unless the content handles it. */
  hearsBack?: boolean;
  /** Starts the closing animation. `onClosed` is called afterwards. */
  isClosing: boolean;
  onClosed: () => void;
}

/** A single sheet, including its animations. */
export const SheetView = ({ children, snapPoints, options, hearsBack = true, ...props }: Props) => {
  const { isClosing, onClosed } = props;
  const { isLocked = false, enableBackdrop = true, asksFirst = false } = options ?? {};
  const { dismissOnPanDown = !asksFirst } = options ?? {};
  const sheet = useRef<BottomSheet>(null);
  const [isOpen, setOpen] = useState(false);
  const [isDismissed, setDismissed] = useState(false);
  const isLeaving = isClosing || isDismissed;
  const motion = useBottomSheetTimingConfigs({
    duration: 200,
    easing: Easing.out(Easing.cubic),
    reduceMotion: ReduceMotion.System,
  });
  useEffect(() => {
    if (isOpen && isLeaving) sheet.current?.close();
  }, [isOpen, isLeaving]);
  useBlockLastPress(isLeaving);
  const { tell, heights } = useFittingHeight(snapPoints);
  const [renderScroll] = useState(() => (scroll: ScrollViewProps) => (
    <FittingScroll {...scroll} tell={tell} />
  ));

  const [holdCount, setHoldCount] = useState(0);
  const backHandlers = useRef<(() => boolean)[]>([]);
  const close = () => setDismissed(true);
  /** The content may ask for confirmation first. */
  const leave = () => ((asksFirst && backHandlers.current.at(-1)) || close)();
  const [around] = useState(() => ({
    take: (handler: () => boolean) => {
      const handlers = backHandlers.current;
      handlers.push(handler);
      return () => void handlers.splice(handlers.lastIndexOf(handler), 1);
    },
    close,
    leave: isLocked ? undefined : () => void leave(),
    hold: () => {
      setHoldCount((count) => count + 1);
      return () => setHoldCount((count) => count - 1);
    },
  }));
  const goBack = () => {
    if (isLeaving) return false;
    const handler = backHandlers.current.at(-1);
    if (handler) return handler();
    if (hearsBack && !isLocked) setDismissed(true);
    return hearsBack;
  };
  const handleBackButton = useEffectEvent(goBack);
  useEffect(() => onBackButton(() => handleBackButton()), []);
  useEffect(() => {
    if (!asksFirst) return undefined;
    const opening = deepLinkOpened$.subscribe(() => handleBackButton());
    return () => opening.unsubscribe();
  }, [asksFirst]);
  const [AskingBackdrop] = useState(
    () => (backdrop: BottomSheetBackdropProps) => renderCustomBackdrop(backdrop, true, around.leave),
  );
  const ShownBackdrop = (isLocked && LockedBackdrop) || (asksFirst && AskingBackdrop) || Backdrop;

  return (
    <GestureHandlerRootView style={StyleSheet.absoluteFill} pointerEvents="box-none">
      <BottomSheet
        ref={sheet}
        // Otherwise, screen readers would treat the whole sheet as a single element.
        accessible={false}
        accessibilityLabel=""
        accessibilityRole="none"
        keyboardBlurBehavior="restore"
        animationConfigs={motion}
        snapPoints={heights}
        enableDynamicSizing={false}
        // Keeps high sheets below the status bar when the keyboard lifts them.
        topInset={Constants.safeTop}
        enablePanDownToClose={dismissOnPanDown}
        enableContentPanningGesture={options?.enableContentPanningGesture ?? true}
        activeOffsetY={holdCount ? never : draggedFrom}
        // Uses `DragHandle` instead, as the library's handle would be blocked together with the content.
        enableHandlePanningGesture={false}
        backdropComponent={enableBackdrop ? ShownBackdrop : undefined}
        backgroundComponent={BSNormalBackground}
        handleComponent={options?.enableHandlePanningGesture === false ? BSNormalHandle : DragHandle}
        onChange={(index) => setOpen(index >= 0)}
        onClose={onClosed}
      >
        <SheetContext value={around}>
          <SheetScroll value={renderScroll}>
            <SheetBody isLeaving={isLeaving} goBack={goBack} onHeight={(height) => tell({ sheet: height })}>
              {children}
            </SheetBody>
          </SheetScroll>
        </SheetContext>
      </BottomSheet>
    </GestureHandlerRootView>
  );
};
