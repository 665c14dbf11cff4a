import type { ReactNode } from 'react';
import { TapGuard } from '@/component/button/TapGuard';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { DialogView } from '@/component/overlay/DialogView';
import { useFollowKeyboard } from './followKeyboard';
import { SheetLoadError } from './SheetLoadError';

interface Props {
  hasOpened: boolean;
  isClosing: boolean;
  goBack: () => void;
  height: number;
  /** Called with the height after each layout. */
  onHeight: (height: number) => void;
  children: ReactNode;
}

/** The part of a sheet below its handle. */
export const SheetBody = ({ hasOpened, isClosing, goBack, height, onHeight, children }: Props) => (
  <DialogView
    onEscape={goBack}
    // Ignores a second tap on the button that has closed the sheet.
    pointerEvents={isClosing ? 'none' : 'auto'}
    // The library's container adopts a new height slowly, and shrinks while the keyboard is open.
    style={{ height, flexShrink: hasOpened ? 1 : 0 }}
    onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
    {...useFollowKeyboard()}
  >
    <ErrorBoundary name="sheet" Problem={SheetLoadError}>
      <TapGuard
        // Once the sheet has opened, the new value makes its buttons ignore taps for a moment.
        positionKey={hasOpened ? 'open' : ''}
      >
        {children}
      </TapGuard>
    </ErrorBoundary>
  </DialogView>
);
