import type { ObservedValueOf } from 'rxjs';
import type { getKycData } from '@/account/client/AccountService';

type KycResponse = ObservedValueOf<ReturnType<typeof getKycData>>;

/** The user's identity verification. `lv2Info` is the review of level 2; undefined if the server sends none. */
export type KycData = Pick<KycResponse, 'kycLevel' | 'lv2Info'> & Partial<KycResponse>;
