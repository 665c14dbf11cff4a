import { forUsersWith } from '@/account/views/forUsers';

/** Does what only users of the wallet can do. */
export const forWalletUsers = forUsersWith('onchain_sign_in');
