import BottomSheet, {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  useBottomSheetTimingConfigs,
} from '@gorhom/bottom-sheet';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Easing } from 'react-native-reanimated';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { appSheet, type Sheet, sheetClosed, useSheets } from './appSheet';

const Backdrop = (props: BottomSheetBackdropProps) => (
  <BottomSheetBackdrop {...props} appearsOnIndex={0} disappearsOnIndex={-1} pressBehavior="close" />
);

const SheetView = ({ sheet }: { sheet: Sheet }) => {
  const style = useStyle(styles);
  const view = useRef<BottomSheet>(null);
  const { isClosing, options, snapPoints } = sheet;
  const motion = useBottomSheetTimingConfigs({ duration: 200, easing: Easing.out(Easing.cubic) });
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    if (isOpen && isClosing) view.current?.close();
  }, [isOpen, isClosing]);

  return (
    <BottomSheet
      ref={view}
      animationConfigs={motion}
      snapPoints={snapPoints}
      enableDynamicSizing={false}
      enablePanDownToClose={options.dismissOnPanDown ?? true}
      enableContentPanningGesture={options.enableContentPanningGesture ?? true}
      enableHandlePanningGesture={options.enableHandlePanningGesture ?? true}
      backdropComponent={(options.enableBackdrop ?? true) ? Backdrop : undefined}
      backgroundStyle={style.background}
      handleIndicatorStyle={style.handle}
      onChange={(index) => setOpen(index >= 0)}
      onClose={() => sheetClosed(sheet.id)}
    >
      <View role="dialog" aria-modal style={style.content}>
        {sheet.content}
      </View>
    </BottomSheet>
  );
};

export default function SheetStack() {
  const sheets = useSheets();
  useEffect(() => {
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && appSheet.dismiss();
    globalThis.document?.addEventListener('keydown', closeOnEscape);
    return () => globalThis.document?.removeEventListener('keydown', closeOnEscape);
  }, []);
  return (
    <GestureHandlerRootView style={StyleSheet.absoluteFill} pointerEvents="box-none">
      {sheets.map((sheet) => (
        <SheetView key={sheet.id} sheet={sheet} />
      ))}
    </GestureHandlerRootView>
  );
}

const styles = createStyles((t) => ({
  background: { backgroundColor: t.c_FFFFFF_17191C, borderTopLeftRadius: 25, borderTopRightRadius: 25 },
  handle: { backgroundColor: t.c_DBDEE6_393C43, width: 34, height: 5 },
  content: { flex: 1 },
}));
