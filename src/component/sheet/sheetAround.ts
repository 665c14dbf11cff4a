import { createContext } from 'react';

interface SheetAround {
  /** By which the content says what the back button does. It returns the way to take that back. */
  take: (handler: () => boolean) => () => void;
  close: () => void;
  /** Closes it as a tap outside does. There is no such way out of some. */
  leave?: () => void;
  /** A finger on the content does not move the sheet, until what this returns is called. */
  hold: () => () => void;
}

/** The sheet around a content. */
export const SheetAround = createContext<SheetAround>({
  take: () => () => {},
  close: () => {},
  hold: () => () => {},
});
