import { createContext } from 'react';

interface SheetFunctions {
  /** Adds a handler for the back button. Returns a function that removes it. */
  take: (handler: () => boolean) => () => void;
  close: () => void;
  /** Closes the sheet like a tap outside. Undefined if it can't be closed this way. */
  leave?: () => void;
  /** Prevents the sheet from being dragged by its content, until the returned function is called. */
  hold: () => () => void;
}

/** Functions of the sheet for its content. */
export const SheetContext = createContext<SheetFunctions>({
  take: () => () => {},
  close: () => {},
  hold: () => () => {},
});
