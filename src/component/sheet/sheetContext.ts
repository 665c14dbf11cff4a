import { createContext } from 'react';

export interface SheetFunctions {
  /** Adds a handler for the back button, which returns false to pass the event on. Returns a function that removes it. */
  addBackHandler: (handler: () => boolean) => () => void;
  /** Closes the sheet without asking. */
  close: () => void;
  /** Closes the sheet like a tap outside: its content may ask for confirmation first. Undefined if that can't close it. */
  requestClose?: () => void;
  /** Prevents the sheet from being dragged by its content, until the returned function is called. */
  preventDragging: () => () => void;
}

/** Functions of the sheet for its content. */
export const SheetContext = createContext<SheetFunctions>({
  addBackHandler: () => () => {},
  close: () => {},
  preventDragging: () => () => {},
});

/** Whether the sheet of the content is closing. */
export const SheetClosingContext = createContext(false);
