import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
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

  if (phase === 'closed') return null;
  return (
    <Portal>
      <SheetView
        key={name}
        snapPoints={snapPoints}
        options={{ enableContentPanningGesture }}
        hearsBack={enableHardwareBack}
        isClosing={phase === 'closing'}
        onClosed={() => {
          setPhase('closed');
          onDismiss?.();
        }}
      >
        {children}
      </SheetView>
    </Portal>
  );
};
