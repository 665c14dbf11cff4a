import type { ObservedValueOf } from 'rxjs';
import type { getKycData } from '@/account/client/AccountService';

type Told = ObservedValueOf<ReturnType<typeof getKycData>>;

/** How well the exchange knows who the user is. */
export type KycData = Pick<Told, 'kycLevel' | 'lv2Info'> & Partial<Told>;
