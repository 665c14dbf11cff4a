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
  /** Unique within the app. */
  name: string;
  /** Only the first one is used, as the height of content that scrolls by itself. All other content is measured. */
  snapPoints?: SnapPoint[];
  /** Whether the back button closes the sheet. Defaults to true. */
  enableHardwareBack?: boolean;
  /** Called after the closing animation, unless `present` was called meanwhile: then the sheet opens again. */
  onDismiss?: () => void;
  children: ReactNode;
}

type Phase = 'closed' | 'open' | 'closing' | 'reopening';

/** A sheet that belongs to a page, which controls it by `ref`. */
export const SingleBottomSheetModal = ({
  ref,
  name,
  snapPoints,
  onDismiss,
  children,
  enableHardwareBack = true,
}: Props) => {
  const [phase, setPhase] = useState<Phase>('closed');
  // Part of the key: a sheet that opens again after closing needs a new `SheetView`.
  const [openCount, setOpenCount] = useState(0);
  useImperativeHandle(ref, () => ({
    // A closing sheet can't reverse its animation, so it opens again afterwards.
    present: () => setPhase((current) => (current === 'closed' || current === 'open' ? 'open' : 'reopening')),
    dismiss: () => setPhase((current) => (current === 'closed' ? current : 'closing')),
  }));

  if (phase === 'closed') return null;
  return (
    <Portal>
      <SheetView
        key={`${name}${openCount}`}
        options={{ scrollingHeight: snapPoints?.[0] }}
        closesOnBack={enableHardwareBack}
        isClosing={phase !== 'open'}
        onClosed={() => {
          setPhase((current) => (current === 'reopening' ? 'open' : 'closed'));
          setOpenCount(openCount + 1);
          if (phase !== 'reopening') onDismiss?.();
        }}
      >
        {children}
      </SheetView>
    </Portal>
  );
};
