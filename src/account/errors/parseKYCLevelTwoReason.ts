import type { Translate } from '@/base/texts/translate';

/** The weightiest reason first. */
const reasons = [
  'DUPLICATE',
  'WRONG_USER_REGION',
  'AGE_REQUIREMENT_MISMATCH',
  'SELFIE_MISMATCH',
  'BLACKLIST',
] as const;

/** Why the identity check was not passed. */
export const parseKYCLevelTwoReason = (translate: Translate, given: string[] = []): string => {
  const reason = reasons.find((name) => given.includes(name));
  return translate(reason ? `kyc_final_reject_${reason}` : 'kyc_level_one_reject_reason');
};
