import { requireSignInFor } from '@/account/views/forUsers';

/** Runs an action for signed-in users, and asks others to sign in. */
export const withWalletSignIn = requireSignInFor('onchain_sign_in');
