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
import { showOtpErrorTipsIfNeed } from './showOtpErrorTipsIfNeed';
import type { CodeRejection } from './step/codeErrors';
import { type DisplayedStep, markAnswered } from './step/displayedStep';
import type { StepRequirements } from './step/stepRequirements';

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
      // Leaving a page without an answer cancels its session. Marked as answered, it is cancelled only once, below.
      markAnswered(step);
      goBack();
      cancel();
      toast(parseErrorTips(st, failure));
      return;
    }
    if (rejection.isLocked) {
      showAccountLocked(st, failure, action, dates);
      return;
    }
    // The page was kept open for another attempt, which fails again if the code is invalid because of the device's clock. Only
    // sign-ins explain that.
    const canRetrySignIn = isKeptOpen && action === VerifyCodeAction.login;
    if (canRetrySignIn) showOtpErrorTipsIfNeed(failure, clockOffset);
  });
};
