import type { BottomSheetBackdropProps } from '@gorhom/bottom-sheet';
import { useEffect, useRef, useState } from 'react';
import type { SheetFunctions } from './sheetContext';
import { renderCustomBackdrop, SheetBackdrop } from './sheetParts';

/** Backdrop that doesn't close the sheet when it is tapped. */
const LockedBackdrop = (props: BottomSheetBackdropProps) => renderCustomBackdrop(props, false);

interface Options {
  isLocked: boolean;
  /** The user can see the sheet or its loading indicator. */
  isVisible: boolean;
  sheetFunctions: SheetFunctions;
}

/**
 * Returns the backdrop of a sheet. A tap on it closes the sheet, unless that is locked, or not visible yet. Such early taps were
 * meant for the page, such as the second half of a double click on the button that opens the sheet.
 */
export const useSheetBackdrop = ({ isLocked, isVisible, sheetFunctions }: Options) => {
  const canClose = useRef(false);
  useEffect(() => {
    canClose.current = isVisible;
  }, [isVisible]);
  // Created once, as a new component would replace the backdrop on each render. `sheetFunctions` never changes.
  const [Backdrop] = useState(() => (props: BottomSheetBackdropProps) => (
    <SheetBackdrop
      {...props}
      onPressed={() => {
        if (canClose.current) sheetFunctions.requestClose?.();
      }}
    />
  ));
  return isLocked ? LockedBackdrop : Backdrop;
};
