import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';

/** Error codes of the account service for an expired sign-in. */
export const signExpired = -16202;

export const isSignExpired = (error: unknown) =>
  [signExpired, -20202].includes(toNumberOrNaN(toRecordOrEmpty(error).code));
