import { createContext } from 'react';

interface SheetBack {
  /** By which the content says what the back button does. It returns the way to take that back. */
  take: (handler: () => boolean) => () => void;
  close: () => void;
}

/** The sheet around a content. */
export const SheetBack = createContext<SheetBack>({ take: () => () => {}, close: () => {} });
