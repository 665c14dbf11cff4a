import { requireSignInFor } from '@/account/views/forUsers';

/** Asks guests to sign in first. */
export const withSignInCheck = requireSignInFor('community_sign_in');
