import BottomSheet, {
  type BottomSheetBackdropProps,
  useBottomSheetTimingConfigs,
} from '@gorhom/bottom-sheet';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { Easing, ReduceMotion } from 'react-native-reanimated';
import { holdFocus } from '@/platform/holdFocus';
import type { SheetOptions, SnapPoint } from './appSheet';
import { BSNormalBackground, BSNormalHandle, renderCustomBackdrop } from './sheetPieces';

interface Props {
  children: ReactNode;
  snapPoints: SnapPoint[];
  options?: SheetOptions;
  /** The sheet is asked to go; it says when it has. */
  isClosing: boolean;
  onClosed: () => void;
}

const Backdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props);
const LockedBackdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props, false);

/** One sheet, from sliding in to having gone. */
export const SheetView = ({ children, snapPoints, options, isClosing, onClosed }: Props) => {
  const sheet = useRef<BottomSheet>(null);
  const backdrop = options?.isLocked ? LockedBackdrop : Backdrop;
  const content = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  const motion = useBottomSheetTimingConfigs({
    duration: 200,
    easing: Easing.out(Easing.cubic),
    reduceMotion: ReduceMotion.System,
  });
  useEffect(() => {
    if (isOpen && isClosing) sheet.current?.close();
  }, [isOpen, isClosing]);
  useEffect(() => holdFocus(content.current), []);

  return (
    <BottomSheet
      ref={sheet}
      animationConfigs={motion}
      snapPoints={snapPoints}
      enableDynamicSizing={false}
      enablePanDownToClose={options?.dismissOnPanDown ?? true}
      enableContentPanningGesture={options?.enableContentPanningGesture ?? true}
      enableHandlePanningGesture={options?.enableHandlePanningGesture ?? true}
      backdropComponent={(options?.enableBackdrop ?? true) ? backdrop : undefined}
      backgroundComponent={BSNormalBackground}
      handleComponent={BSNormalHandle}
      onChange={(index) => setOpen(index >= 0)}
      onClose={onClosed}
    >
      <View ref={content} role="dialog" aria-modal style={{ flex: 1 }}>
        {children}
      </View>
    </BottomSheet>
  );
};
