import { AccountManager } from '@/account/signedIn/AccountManager';
import { useStr } from '@/base/texts/translate';
import type { KycData } from './KycData';

/** Explains why identity verification was rejected for good. Undefined if the user can still continue. */
export const useKYCFinalFailedInfo = (kycData: KycData | undefined) => {
  const st = useStr();
  const [only, ...others] = kycData?.kycInfo?.levelInfo ?? [];
  if (!only || others.length > 0 || only.result !== 'FAILED') return undefined;
  return AccountManager.shared.parseKYCLevelTwoReason(st, only.failReason);
};
