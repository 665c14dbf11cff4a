import { toast } from '@/component/toast/toast';
import { $st } from '@/base/texts/translate';
import { parseErrorTips } from '../../../errors/parseErrorTips';
import { closeStepPage, openStepPage } from '../../../verification/pages/stepPages';
import type { SessionParams } from '../../../verification/SessionParams';
import { sessionLoans } from '../../sign/sessionLoans';

interface Outcome {
  onSuccess: () => void;
  /** After success, failure and giving up. */
  onEnd: () => void;
}

/** What a session lends itself that adds or takes off a key of the account. Failures are told here. */
export const keySessionLoans = ({ onSuccess, onEnd }: Outcome): SessionParams => ({
  ...sessionLoans(),
  requestVerifyData: (requestParams) => openStepPage({ requestParams }),
  requestPasskey: (requestParams) => openStepPage({ requestParams }),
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
