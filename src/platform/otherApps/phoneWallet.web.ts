import type { PhoneWallet } from './phoneWallet';

/** Browsers reach no wallet. */
export const getPhoneWallet = (): PhoneWallet | undefined => undefined;
