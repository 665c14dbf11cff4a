import { dataOf, toNumberOrNaN } from '@/network/answer/fields';

/** With these codes the account service says that a sign-in is over. */
export const signExpired = -16202;

export const isSignExpired = (error: unknown) =>
  [signExpired, -20202].includes(toNumberOrNaN(dataOf(error).code));
