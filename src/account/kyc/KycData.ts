import type { ObservedValueOf } from 'rxjs';
import type { getKycData } from '@/account/client/AccountService';

type KycResponse = ObservedValueOf<ReturnType<typeof getKycData>>;

/** The user's identity verification. */
export type KycData = Pick<KycResponse, 'kycLevel' | 'lv2Info'> & Partial<KycResponse>;
