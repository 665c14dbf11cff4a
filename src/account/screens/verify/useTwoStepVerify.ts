import { useState } from 'react';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { DataReportTool } from '@/base/report/DataReportTool';
import { ReportUnbindGoogle2FAKeyEnum } from '@/base/report/namedEvents';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { report } from '@/network/report/analytics';
import { AccountLockedSheet as showAccountLocked } from './AccountLockedSheet';
import { walletActions } from './biometrics/biometricPayload';
import { useBiometricConfirmation } from './biometrics/useBiometricConfirmation';
import { askToCloseAccount } from './closeAccountSheet';
import { markCodesUsed } from './fields/sentCodes';
import type { SwitchableType } from './fields/SwitchableVerifyCodeItem';
import type { SentCodeField } from './fields/VerifyCodeCheck';
import { reportRejectedCode } from './reportRejectedCode';
import type { TwoStepVerifyParams } from './routes';
import { showOtpErrorTipsIfNeed } from './showOtpErrorTipsIfNeed';
import { type CodeField, createCodeAnswer, type RequireInfo } from './step/codeAnswer';
import { readCodeRejection } from './step/codeErrors';
import { type DisplayedStep, markAnswered, saveRetainedState } from './step/displayedStep';
import { stepRequirementsOf } from './step/stepRequirements';
import { useCancelOnLeave } from './step/useCancelOnLeave';
import { useCodeEntry } from './step/useCodeEntry';
import { useCodeIds } from './step/useCodeIds';
import { VerifyPageFrom } from './VerifyPageFrom';

const { login, bind_otp, reset_otp, close_user, bind_biometric_keys } = VerifyCodeAction;

/** Reports how far new users come. `wrong`: the first invalid code. The SMS code is checked before the email code. */
const reportSignUpCodes = (required: RequireInfo, wrong?: CodeField) => {
  if (required.sms_code) report('app_phone_verify_confirm_click');
  if (required.email_code && wrong !== 'sms_code') report('app_email_verify_confirm_click');
};

/**
 * To confirm a sign-in or another security-relevant action, the user enters codes, or uses biometrics, in one or more steps. The
 * steps of an action belong to a session, which sends the answers to the server.
 *
 * This hook is the form of a step. If the server rejects the answer, the session requests the step again, with the reason in
 * `verify_failed`. The hook then starts anew and shows it. With `isKeptOpen`, the page stays open meanwhile.
 *
 * `clockOffset`: milliseconds by which the device's clock is ahead.
 */
export const useTwoStepVerify = (params: TwoStepVerifyParams, step: DisplayedStep, clockOffset: number) => {
  const { action, requestParams, pageFrom, phone, email, areaCode, isKeptOpen, onResult } = params;
  const { verify, verify_failed: failure } = requestParams;
  const cancel = params.cancel ?? requestParams.cancel;
  const st = useStr();
  const dates = useDateFormatter();
  const requirements = stepRequirementsOf(requestParams);
  const rejection = readCodeRejection(failure, requirements.fields, { action, isKeptOpen });
  const entry = useCodeEntry(step, rejection);
  // Never reset after an answer was sent: the next attempt starts with a new form.
  const [isBusy, setBusy] = useState(false);
  // Beside the required codes, a step can ask for one whose type the user chooses.
  const [choice, setChoice] = useState(step.retainedState.choice ?? requirements.firstChoice);
  // Leaving the page cancels the session, unless `keepSessionOnLeave` was called.
  useCancelOnLeave(step, cancel);
  const keepSessionOnLeave = () => markAnswered(step);

  /** By default, the answer goes to the session, which sends it to the server. */
  const sendAnswer = (answer: StepAnswer, receiver = verify) => {
    keepSessionOnLeave();
    // With `isKeptOpen`, the page stays open until the server has accepted the answer. The session then closes it.
    if (!isKeptOpen) goBack();
    receiver(answer);
  };

  const biometrics = useBiometricConfirmation({
    params,
    cancel,
    onAnswer: (answer) => {
      // Signatures for key changes and on-chain operations go to `onResult`, if the page has one, all others to the session.
      const isForCaller = action === bind_biometric_keys || walletActions.has(action);
      sendAnswer(answer, isForCaller ? onResult : verify);
    },
    onFailure: () => {
      // For this action, the error page replaces this one, and can repeat the check. That requires the session.
      if (action === bind_biometric_keys) keepSessionOnLeave();
    },
  });

  useEffectOnce(() => {
    if (!rejection) return;
    const { required, firstChoice } = requirements;
    const hasSms = Boolean(required.sms_code);
    reportRejectedCode({ failure, action, hasChoice: Boolean(firstChoice), hasSms, areaCode });
    if (rejection.isTimeOut) {
      // The session is cancelled here, so `goBack` must not cancel it once more.
      keepSessionOnLeave();
      goBack();
      cancel();
      toast(parseErrorTips(st, failure));
    } else if (rejection.isLocked) showAccountLocked(st, failure, action, dates);
    // A wrong clock of the device makes the codes of authenticator apps invalid.
    else if (isKeptOpen && action === login) showOtpErrorTipsIfNeed(failure, clockOffset);
  });

  /** The field in which the user enters a code of this type. */
  const fieldFor = (type: SentCodeField): CodeField => {
    if (requirements.required[type]) return type;
    if (choice === type) return 'choice';
    // Some steps accept an email code in addition to the selected SMS code.
    return 'choiceEmail';
  };
  const codeIds = useCodeIds(step, (type, text) => entry.markWrong(fieldFor(type), text));
  function submit() {
    if (isBusy) return;
    const isSignUp = pageFrom === VerifyPageFrom.signUp;
    const { required, offered } = requirements;
    if (isSignUp) report('app_phone_verify_click', { click_btn: 'next' });
    keyboardDismiss();
    const result = createCodeAnswer({
      required,
      codes: entry.codes,
      codeIds: step.retainedState.codeIds,
      phoneField: step.retainedState.phoneField,
      choice,
      acceptsBothCodes: offered.includes(VerifyType.sms_email_code),
    });
    if (isSignUp) reportSignUpCodes(required, 'wrong' in result ? result.wrong : undefined);
    if ('wrong' in result) {
      entry.rejectCode(result.wrong);
      return;
    }
    if (action === reset_otp)
      DataReportTool.reportUnbindGoogle2FA(ReportUnbindGoogle2FAKeyEnum.user_unbind_2fa_verify, {
        value: '1',
      });
    const { answer } = result;
    // If the id of a sent code is missing, this submits again once the server has returned it, or shows an error.
    if (!codeIds.hasIdsFor(answer, submit)) return;
    markCodesUsed();
    setBusy(true);
    if (action === close_user)
      askToCloseAccount(
        requestParams,
        () => sendAnswer(answer),
        // The user keeps the account, so close the page.
        goBack,
      );
    // To add an authenticator app, the server also requires the account's address.
    else sendAnswer(action === bind_otp ? { ...answer, username: email || phone || '' } : answer);
  }

  return {
    ...entry,
    requirements,
    choice,
    choose: (type: SwitchableType) => {
      saveRetainedState(step, { choice: type });
      setChoice(type);
    },
    isBusy: isBusy || codeIds.isAwaited,
    submit,
    cancel,
    biometrics,
  };
};
