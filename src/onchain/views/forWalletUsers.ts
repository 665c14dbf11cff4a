import { requireSignInFor } from '@/account/views/forUsers';

/** Does what only users of the wallet can do. */
export const forWalletUsers = requireSignInFor('onchain_sign_in');
