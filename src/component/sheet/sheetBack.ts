import { createContext } from 'react';

/** By which the content of a sheet says what the back button does. It returns the way to take that back. */
export const TakeSheetBack = createContext<(handler: () => boolean) => () => void>(() => () => {});
