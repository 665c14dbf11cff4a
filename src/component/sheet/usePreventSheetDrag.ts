import { useContext, useEffect } from 'react';
import { SheetContext } from './sheetContext';

/** For content that scrolls by itself: prevents the sheet from being dragged by it. */
export const usePreventSheetDrag = (isScrolling = true) => {
  const { hold } = useContext(SheetContext);
  useEffect(() => (isScrolling ? hold() : undefined), [isScrolling, hold]);
};
