/*
 * Runs an `AntiPhishingSession` with the progress indicator and the step page, showing one or the
 * other, and reports the result through `Outcome`.
 */
import { ProgressHud } from '@/component/progress/ProgressHud';
import { closeStepPage, openStepPage } from '../../../verification/pages/stepPages';
import type { StepRequest } from '../../../verification/StepRequest';
import { AntiPhishingSession } from '../../../verification/transactions/withdrawSessions';
import { loansBesideIndicator, showIndicator } from '../../../verification/loansBesideIndicator';

interface Outcome {
  onSaved: () => void;
  onRefused: (error: unknown) => void;
  onCancel: () => void;
}

const end = () => {
  ProgressHud.dismiss();
  closeStepPage();
};
/**
 * The indicator goes first, so that it doesn't cover the page on which the user answers.
 */
const ask = (requestParams: StepRequest) => {
  ProgressHud.dismiss();
  openStepPage({ requestParams });
};

/** Sets the user's word against forged mail, after the proofs that the server asks for. */
export const saveAntiPhishingCode = (code: string, { onSaved, onRefused, onCancel }: Outcome) => {
  const session = new AntiPhishingSession({
    ...loansBesideIndicator(),
    requestVerifyData: ask,
    requestPasskey: ask,
    // The step page is closed before the caller is told, so `onSaved` can navigate from the
    // caller's own page.
    onSuccess: () => {
      end();
      onSaved();
    },
    onError: (error) => {
      end();
      onRefused(error);
    },
    onCancel: () => {
      ProgressHud.dismiss();
      onCancel();
    },
  });
  // Shown before the start, as the callbacks above dismiss it.
  showIndicator();
  session.start({ code });
  return session;
};
