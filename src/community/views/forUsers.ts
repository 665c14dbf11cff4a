import { forUsersWith } from '@/account/views/forUsers';

/** Does what only users can do here. */
export const forUsers = forUsersWith('community_sign_in');
