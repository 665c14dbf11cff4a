import { useContext, useEffect } from 'react';
import { SheetContext } from './sheetContext';

/** For content that scrolls by itself: prevents the sheet from being dragged by it. */
export const usePreventSheetDrag = (isScrolling = true) => {
  const { preventDragging } = useContext(SheetContext);
  useEffect(() => (isScrolling ? preventDragging() : undefined), [isScrolling, preventDragging]);
};
