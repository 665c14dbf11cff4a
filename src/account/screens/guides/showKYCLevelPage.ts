import { getKycData } from '../../client/AccountService';
import type { KycPrompt } from './KycPrompt';
import { needsFirstKycStep, openFirstKycStep } from './openFirstKycStep';

/** Leads a new user on to the identity check. Where it can't be told whether they need it, they stay where they are. */
export const showKYCLevelPage = (prompt: KycPrompt, sourceFrom: string, kyc2From: string) => {
  getKycData().subscribe({
    next: (kycData) => {
      if (needsFirstKycStep(kycData)) openFirstKycStep(kycData, prompt, sourceFrom, kyc2From);
    },
    error: () => {},
  });
};
