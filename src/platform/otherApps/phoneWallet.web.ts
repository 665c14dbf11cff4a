import type { PhoneWallet } from './phoneWallet';

/** Browsers have no access to wallets. */
export const getPhoneWallet = (): PhoneWallet | undefined => undefined;
