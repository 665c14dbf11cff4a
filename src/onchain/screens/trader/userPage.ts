import { createContext } from 'react';

/** Whose wallet a page shows, for all that stands on it. */
export const CTXUserPage = createContext({ wallet_address: '', isOwn: false });
