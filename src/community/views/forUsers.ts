import { requireSignInFor } from '@/account/views/forUsers';

/** Asks guests to sign in first. */
export const forUsers = requireSignInFor('community_sign_in');
