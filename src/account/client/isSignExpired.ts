import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';

/** Error code of the account service for an expired sign-in. -20202 means the same. */
export const signExpired = -16202;

export const isSignExpired = (error: unknown) =>
  [signExpired, -20202].includes(toNumberOrNaN(toRecordOrEmpty(error).code));
