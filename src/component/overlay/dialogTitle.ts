import { createContext, useContext } from 'react';

export const DialogTitleId = createContext<string | undefined>(undefined);

/** Id for the heading of a sheet or dialog, which names it for screen readers. */
export const useDialogTitleId = () => useContext(DialogTitleId);
