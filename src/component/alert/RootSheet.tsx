import { type ComponentType, useEffect, useState } from 'react';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { onBackButton } from '@/platform/backButton';
import type { SheetOptions, SnapPoint } from '../sheet/appSheet';
import { SheetView } from '../sheet/SheetView';

interface Props {
  ContentFC: ComponentType<{ onDismiss: () => void }>;
  snapPoints: SnapPoint[];
  options: SheetOptions;
  onClosed: () => void;
}

/** A sheet above everything, that no stack of sheets knows of. */
export default function RootSheet({ ContentFC, snapPoints, options, onClosed }: Props) {
  const [isClosing, setClosing] = useState(false);
  useEffect(
    () =>
      onBackButton(() => {
        setClosing(true);
        return true;
      }),
    [],
  );
  return (
    <GestureHandlerRootView style={{ flex: 1 }} pointerEvents="box-none">
      <SheetView snapPoints={snapPoints} options={options} isClosing={isClosing} onClosed={onClosed}>
        <ContentFC onDismiss={() => setClosing(true)} />
      </SheetView>
    </GestureHandlerRootView>
  );
}
