import { createContext } from 'react';

/** Wallet of the current page, for all components on it. */
export const CTXUserPage = createContext({ wallet_address: '', isOwn: false });
