import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { Portal } from '@/component/overlay/Portal';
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
  onDismiss?: () => void;
  children: ReactNode;
}

type Phase = 'closed' | 'open' | 'closing' | 'reopening';

/** A sheet that belongs to a page, which opens and closes it through its reference. */
export const SingleBottomSheetModal = ({
  ref,
  name,
  snapPoints,
  onDismiss,
  children,
  enableHardwareBack = true,
}: Props) => {
  const [phase, setPhase] = useState<Phase>('closed');
  const [turn, setTurn] = useState(0);
  useImperativeHandle(ref, () => ({
    // A sheet that is sliding out can't turn round: it is opened again once it has gone.
    present: () => setPhase((current) => (current === 'closed' || current === 'open' ? 'open' : 'reopening')),
    dismiss: () => setPhase((current) => (current === 'closed' ? current : 'closing')),
  }));

  if (phase === 'closed') return null;
  return (
    <Portal>
      <SheetView
        key={`${name}${turn}`}
        snapPoints={snapPoints}
        hearsBack={enableHardwareBack}
        isClosing={phase !== 'open'}
        onClosed={() => {
          setPhase((current) => (current === 'reopening' ? 'open' : 'closed'));
          setTurn(turn + 1);
          onDismiss?.();
        }}
      >
        {children}
      </SheetView>
    </Portal>
  );
};
