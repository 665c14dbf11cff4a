import { isRecord } from '@/network/values';

/** With these codes the account service says that a sign-in is over. */
export const signExpired = -16202;

export const isSignExpired = (error: unknown) =>
  isRecord(error) && (error.code === signExpired || error.code === -20202);
