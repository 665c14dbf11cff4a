import type { PhoneWallet } from './phoneWallet';

/** Browsers can't add payment cards to the phone's wallet. */
export const getPhoneWallet = (): PhoneWallet | undefined => undefined;
