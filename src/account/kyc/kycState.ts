import { KycLevel, KycResult } from '@/account/client/KycLevel';
import { stringEnum } from '@/network/stringEnum';
import type { KycData } from './KycData';

/** Progress of the user's identity verification. `review` and `failed` are states of the application for level 2. */
export const KycState = stringEnum('none', 'levelOne', 'review', 'failed', 'levelTwo');
export type KycState = keyof typeof KycState;

/** Text ids of the states. */
export const kycStateNames = {
  [KycState.none]: 'kyc_state_none',
  [KycState.levelOne]: 'kyc_state_one',
  [KycState.review]: 'kyc_state_review',
  [KycState.failed]: 'kyc_state_failed',
  [KycState.levelTwo]: 'kyc_state_two',
} as const;

/**
 * Level 1 remains available while level 2 is under review or was rejected. Users with `OnlyKyc2` apply for level 2 directly.
 */
export const canApplyForLevelOne = ({
  kycLevel,
  OnlyKyc2,
}: Pick<KycData, 'kycLevel' | 'OnlyKyc2'>): boolean => kycLevel === KycLevel.lv0 && !OnlyKyc2;

/**
 * Results of level 2 for which the state follows from `kycLevel` alone, as no review is in progress: after "RESUBMISSION", the
 * user must first send new documents. Any other result, such as "PENDING", means that the application is under review.
 */
const resultsWithoutReview = new Set<string | undefined>([
  undefined,
  '',
  KycResult.NOT_STARTED,
  'PASSED',
  'RESUBMISSION',
]);

export const kycStateOf = ({ kycLevel, lv2Info }: Pick<KycData, 'kycLevel' | 'lv2Info'>): KycState => {
  if (kycLevel === KycLevel.lv2) return KycState.levelTwo;
  if (lv2Info?.result === KycResult.FAILED) return KycState.failed;
  if (!resultsWithoutReview.has(lv2Info?.result)) return KycState.review;
  return kycLevel === KycLevel.lv1 ? KycState.levelOne : KycState.none;
};
