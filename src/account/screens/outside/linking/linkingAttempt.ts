import type { OutsideAccount } from '@/account/screens/outside/ThirdAccountSession';
import { readStepData, type StepAccount } from '@/account/verification/StepRequest';
import { navigateTo } from '@/base/route/navigation';
import { createLiveValue } from '@/base/store/liveValue';
import { isRecord } from '@/network/values';

/** An outside account that waits to be joined to an account that exists already. */
export interface LinkingAttempt extends OutsideAccount {
  /** The addresses of the existing account, as the server shows them. */
  accounts: StepAccount[];
  /** Goes on with what the user was about to do. */
  signSuccessCallback?: () => void;
}

/** It holds the provider's proof, which must not get into a page's address. */
const current = createLiveValue<LinkingAttempt | undefined>(undefined);

export const useLinkingAttempt = current.use;

/** The account that a refusal names as the one to join; nothing when it names none. */
export const linkableAccounts = (failure: unknown): StepAccount[] =>
  (isRecord(failure) && readStepData(failure.data).accounts) || [];

export const askToLink = (attempt: LinkingAttempt) => {
  current.set(attempt);
  navigateTo('AssociatedThirdPage');
};

export const forgetLinking = () => current.set(undefined);
