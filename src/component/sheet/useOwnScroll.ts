import { useContext, useEffect } from 'react';
import { SheetAround } from './sheetAround';

/** For content that scrolls by itself: prevents the sheet from being dragged by it. */
export const useOwnScroll = (isScrolling = true) => {
  const { hold } = useContext(SheetAround);
  useEffect(() => (isScrolling ? hold() : undefined), [isScrolling, hold]);
};
