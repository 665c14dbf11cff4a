import { AccountManager } from '@/account/signedIn/AccountManager';
import { useStr } from '@/base/texts/translate';
import type { KycData } from './KycData';

/** Explains why identity verification was rejected for good. Undefined if the user can still continue. */
export const useKYCFinalFailedInfo = (kycData: KycData | undefined) => {
  const st = useStr();
  // After a final rejection, the server lists only the rejected level.
  const [onlyLevel, ...otherLevels] = kycData?.kycInfo?.levelInfo ?? [];
  if (!onlyLevel || otherLevels.length > 0 || onlyLevel.result !== 'FAILED') return undefined;
  return AccountManager.shared.parseKYCLevelTwoReason(st, onlyLevel.failReason);
};
