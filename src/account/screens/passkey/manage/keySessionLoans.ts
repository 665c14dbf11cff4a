import { toast } from '@/component/toast/toast';
import { $st } from '@/base/texts/translate';
import { parseErrorTips } from '../../../errors/parseErrorTips';
import { closeStepPage, openStepPage } from '../../../verification/pages/stepPages';
import type { SessionParams } from '../../../verification/SessionParams';
import { sessionLoans } from '../../sign/sessionLoans';

/** Has the server ask for anything but a passkey or a phone's key. */
export const otherWay = 'other';

export interface KeyOutcome {
  onSuccess: () => void;
  /** After success, failure and giving up. */
  onEnd: () => void;
  /** Begins anew for a user who has lost the passkey or the phone that is asked for. */
  beginOtherWay: () => void;
}

/** What a session lends itself that adds or takes off a key of the account. Failures are told here. */
export const keySessionLoans = ({ onSuccess, onEnd, beginOtherWay }: KeyOutcome): SessionParams => ({
  ...sessionLoans(),
  requestVerifyData: (requestParams) => openStepPage({ requestParams }),
  requestPasskey: (requestParams) =>
    openStepPage({
      requestParams,
      verifyAnotherWay: () => {
        requestParams.cancel();
        closeStepPage();
        beginOtherWay();
      },
    }),
  onSuccess: () => {
    closeStepPage();
    onEnd();
    onSuccess();
  },
  onError: (failure) => {
    closeStepPage();
    onEnd();
    toast(parseErrorTips($st, failure), 4000);
  },
  onCancel: onEnd,
});
