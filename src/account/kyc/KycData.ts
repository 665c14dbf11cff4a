import type { ObservedValueOf } from 'rxjs';
import type { getKycData } from '../client/AccountService';

/** How well the exchange knows who the user is. */
export type KycData = ObservedValueOf<ReturnType<typeof getKycData>>;
