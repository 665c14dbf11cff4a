import { createContext, useContext } from 'react';

export const DialogTitleId = createContext<string | undefined>(undefined);

/** The id for the heading of a sheet or a dialog: screen readers name the whole after it. */
export const useDialogTitleId = () => useContext(DialogTitleId);
