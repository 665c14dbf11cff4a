import { type ReactNode, type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { onBackButton } from '@/platform/backButton';
import { Portal } from '../overlay/Portal';
import type { SnapPoint } from './appSheet';
import { SheetView } from './SheetView';

export interface SingleSheet {
  present: () => void;
  dismiss: () => void;
}

interface Props {
  ref?: Ref<SingleSheet>;
  /** Unique among the app's single sheets. */
  name: string;
  snapPoints: SnapPoint[];
  enableHardwareBack?: boolean;
  enableContentPanningGesture?: boolean;
  onDismiss?: () => void;
  children: ReactNode;
}

type Phase = 'closed' | 'open' | 'closing';

/** A sheet that belongs to a page, which opens and closes it through its reference. */
export const SingleBottomSheetModal = ({ ref, name, snapPoints, onDismiss, children, ...options }: Props) => {
  const { enableHardwareBack = true, enableContentPanningGesture } = options;
  const [phase, setPhase] = useState<Phase>('closed');
  useImperativeHandle(ref, () => ({
    present: () => setPhase('open'),
    dismiss: () => setPhase((current) => (current === 'open' ? 'closing' : current)),
  }));
  const hearsBack = enableHardwareBack && phase === 'open';
  useEffect(() => {
    if (!hearsBack) return undefined;
    return onBackButton(() => {
      setPhase('closing');
      return true;
    });
  }, [hearsBack]);

  if (phase === 'closed') return null;
  return (
    <Portal>
      <GestureHandlerRootView key={name} style={{ flex: 1 }} pointerEvents="box-none">
        <SheetView
          snapPoints={snapPoints}
          options={{ enableContentPanningGesture }}
          isClosing={phase === 'closing'}
          onClosed={() => {
            setPhase('closed');
            onDismiss?.();
          }}
        >
          {children}
        </SheetView>
      </GestureHandlerRootView>
    </Portal>
  );
};
