import { useContext, useEffect } from 'react';
import { SheetAround } from './sheetAround';

/** For what scrolls by itself: a sheet around it would take the finger away from it. */
export const useOwnScroll = (isScrolling = true) => {
  const { hold } = useContext(SheetAround);
  useEffect(() => (isScrolling ? hold() : undefined), [isScrolling, hold]);
};
