import { requireSignInFor } from '@/account/views/forUsers';

/** Wraps an action for signed-in users. Guests are asked to sign in instead. */
export const withSignInCheck = requireSignInFor('community_sign_in');
