import { named } from '@/network/named';

/** What a face check has come to, as the account service says it. */
export const VerifyFaceResult = named('NOT_STARTED', 'PENDING', 'PASSED', 'RESUBMISSION', 'FAILED');
export type VerifyFaceResult = keyof typeof VerifyFaceResult;
