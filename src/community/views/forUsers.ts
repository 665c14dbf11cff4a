import { requireSignInFor } from '@/account/views/forUsers';

/** Does what only users can do here. */
export const forUsers = requireSignInFor('community_sign_in');
