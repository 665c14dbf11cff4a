import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { AccountLockedSheet as showAccountLocked } from './AccountLockedSheet';
import { reportRejectedCode } from './reportRejectedCode';
import type { TwoStepVerifyParams } from './routes';
import { showOtpErrorTipsIfNeed as explainWrongClock } from './showOtpErrorTipsIfNeed';
import type { CodeRejection } from './step/codeErrors';
import type { DisplayedStep } from './step/displayedStep';
import type { StepRequirements } from './step/stepRequirements';
import { keepSessionOnLeave } from './step/useCancelOnLeave';

interface Options {
  params: TwoStepVerifyParams;
  step: DisplayedStep;
  requirements: StepRequirements;
  /** Undefined if the step wasn't rejected. */
  rejection?: CodeRejection;
  cancel: () => void;
  /** Milliseconds by which the device's clock is ahead. */
  clockOffset: number;
}

/** Reports rejected codes, and explains problems that need more than an error text in the form. */
export const useRejectionNotice = (options: Options) => {
  const { params, step, requirements, rejection, cancel, clockOffset } = options;
  const { action, areaCode, isKeptOpen } = params;
  const { verify_failed: failure } = params.requestParams;
  const st = useStr();
  const dates = useDateFormatter();
  useEffectOnce(() => {
    if (!rejection) return;
    const hasChoice = Boolean(requirements.firstChoice);
    const hasSms = Boolean(requirements.required.sms_code);
    reportRejectedCode({ failure, action, hasChoice, hasSms, areaCode });
    if (rejection.isTimeOut) {
      // Leaving the page would cancel the session a second time.
      keepSessionOnLeave(step);
      goBack();
      cancel();
      toast(parseErrorTips(st, failure));
      return;
    }
    if (rejection.isLocked) {
      showAccountLocked(st, failure, action, dates);
      return;
    }
    const canRetrySignIn = isKeptOpen && action === VerifyCodeAction.login;
    // With a wrong clock, the authenticator app's next code would be rejected, too.
    if (canRetrySignIn) explainWrongClock(failure, clockOffset);
  });
};
