import type { ExternalAccount } from '@/account/screens/external/ThirdAccountSession';
import { readStepData, type StepAccount } from '@/account/verification/StepRequest';
import { navigate } from '@/base/route/navigation';
import { createLiveValue } from '@/base/store/liveValue';
import { isRecord } from '@/network/values';

/** An external account that will be linked to an existing one. */
export interface LinkingAttempt extends ExternalAccount {
  /** Masked addresses of the existing account. */
  accounts: StepAccount[];
  /** Continues the action that required a sign-in. */
  signSuccessCallback?: () => void;
}

/** In memory only: it contains the provider's credential, which must not appear in the page's address. */
const currentAttempt = createLiveValue<LinkingAttempt | undefined>(undefined);

export const useLinkingAttempt = currentAttempt.use;

/** Existing accounts that an error offers to link. Empty if there are none. */
export const linkableAccounts = (failure: unknown): StepAccount[] =>
  (isRecord(failure) && readStepData(failure.data).accounts) || [];

export const startLinking = (attempt: LinkingAttempt) => {
  currentAttempt.set(attempt);
  navigate('AssociatedThirdPage');
};

export const clearLinking = () => currentAttempt.set(undefined);
