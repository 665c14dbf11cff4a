import { AccountManager } from '@/account/signedIn/AccountManager';
import { useStr } from '@/base/texts/translate';
import type { KycData } from './KycData';

/** Why the identity check was refused for good; nothing while there is still a way on. */
export const useKYCFinalFailedInfo = (kycData: KycData | undefined) => {
  const st = useStr();
  const [only, ...others] = kycData?.kycInfo?.levelInfo ?? [];
  if (!only || others.length > 0 || only.result !== 'FAILED') return undefined;
  return AccountManager.shared.parseKYCLevelTwoReason(st, only.failReason);
};
