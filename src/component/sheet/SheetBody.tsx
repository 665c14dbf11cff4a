import type { ReactNode } from 'react';
import { TapGuard } from '@/component/button/TapGuard';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { DialogView } from '@/component/overlay/DialogView';
import { useFollowKeyboard } from './followKeyboard';
import { SheetLoadError } from './SheetLoadError';

// The sheet library wraps the body in a container.
/** While the sheet is measured, the container can still be too low, as it adopts a new height slowly. */
const ignoreContainer = { flexShrink: 0 };
/** The container of an open sheet shrinks while the keyboard is shown. */
const fitContainer = { flexShrink: 1 };

interface Props {
  hasOpened: boolean;
  isClosing: boolean;
  goBack: () => void;
  height: number;
  /** Called with the height after each layout. */
  onHeight: (height: number) => void;
  children: ReactNode;
}

/**
 * The part of a sheet below its handle. Before the sheet opens, its content is rendered below the screen, to measure its height.
 */
export const SheetBody = ({ hasOpened, isClosing, goBack, height, onHeight, children }: Props) => (
  <DialogView
    onEscape={goBack}
    // Ignores a second tap on the button that has closed the sheet.
    pointerEvents={isClosing ? 'none' : 'auto'}
    style={[{ height }, hasOpened ? fitContainer : ignoreContainer]}
    onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
    {...useFollowKeyboard()}
  >
    <ErrorBoundary name="sheet" Problem={SheetLoadError}>
      {/* A new `positionKey` makes the buttons ignore taps for a moment: those were aimed at the page that the sheet now covers. */}
      <TapGuard positionKey={hasOpened ? 'open' : ''}>{children}</TapGuard>
    </ErrorBoundary>
  </DialogView>
);
