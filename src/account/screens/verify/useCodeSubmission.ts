import { useState } from 'react';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { DataReportTool } from '@/base/report/DataReportTool';
import { ReportUnbindGoogle2FAKeyEnum } from '@/base/report/namedEvents';
import { goBack } from '@/base/route/navigation';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { report } from '@/network/report/analytics';
import { askToCloseAccount } from './closeAccountSheet';
import { markCodesUsed } from './fields/sentCodes';
import type { SwitchableType } from './fields/SwitchableVerifyCodeItem';
import { type SentCodeField, VerifyCodeCheck } from './fields/VerifyCodeCheck';
import type { TwoStepVerifyParams } from './routes';
import { type CodeField, createCodeAnswer, type RequireInfo } from './step/codeAnswer';
import type { DisplayedStep } from './step/displayedStep';
import type { StepRequirements } from './step/stepRequirements';
import type { useCodeEntry } from './step/useCodeEntry';
import { useMissingCodeIds } from './step/useMissingCodeIds';
import { VerifyPageFrom } from './VerifyPageFrom';

const { bind_otp, reset_otp, close_user } = VerifyCodeAction;

/** Reports how far new users come. `wrong`: the first invalid code. The SMS code is checked before the email code. */
const reportSignUpCodes = (required: RequireInfo, wrong?: CodeField) => {
  if (required.sms_code) report('app_phone_verify_confirm_click');
  if (required.email_code && wrong !== 'sms_code') report('app_email_verify_confirm_click');
};

const reportAuthenticatorReset = () =>
  DataReportTool.reportUnbindGoogle2FA(ReportUnbindGoogle2FAKeyEnum.user_unbind_2fa_verify, { value: '1' });

interface Options {
  params: TwoStepVerifyParams;
  step: DisplayedStep;
  requirements: StepRequirements;
  entry: ReturnType<typeof useCodeEntry>;
  /** Undefined if the step offers no choice between types of codes. */
  selectedType?: SwitchableType;
  sendAnswer: (answer: StepAnswer) => void;
}

/** Checks the entered codes when the user submits them, and sends them once they are complete. */
export const useCodeSubmission = (options: Options) => {
  const { params, step, requirements, entry, selectedType, sendAnswer } = options;
  const { action, requestParams, pageFrom, phone, email } = params;
  // The user enters all `required` codes, and one of the `offered` types (`selectedType`).
  const { required, offered } = requirements;
  // Never reset after an answer was sent: the next attempt starts with a new form.
  const [isBusy, setBusy] = useState(false);

  /** Returns the field in which the user has entered this type of code. */
  const fieldOf = (type: SentCodeField): CodeField => {
    if (required[type]) return type;
    if (selectedType === type) return 'selectedCode';
    // Some steps accept an email code in addition to the selected SMS code.
    return 'additionalEmailCode';
  };
  const { isAwaitingIds, submitOnceIdsArrive } = useMissingCodeIds(step, (type, text) =>
    entry.markWrong(fieldOf(type), text),
  );
  function submit() {
    if (isBusy) return;
    const isSignUp = pageFrom === VerifyPageFrom.signUp;
    if (isSignUp) report('app_phone_verify_click', { click_btn: 'next' });
    keyboardDismiss();
    const result = createCodeAnswer({
      required,
      codes: entry.codes,
      codeIds: step.retainedState.codeIds,
      phoneField: step.retainedState.phoneField,
      selectedType,
      acceptsBothCodes: offered.includes(VerifyType.sms_email_code),
    });
    if (isSignUp) reportSignUpCodes(required, 'wrong' in result ? result.wrong : undefined);
    if ('wrong' in result) {
      entry.askForCode(result.wrong);
      return;
    }
    if (action === reset_otp) reportAuthenticatorReset();
    const { answer } = result;
    // The user has entered a code before the server has returned its id.
    if (!VerifyCodeCheck.hasCodeIds(answer)) {
      submitOnceIdsArrive(answer, submit);
      return;
    }
    markCodesUsed();
    setBusy(true);
    // To add an authenticator app, the server also requires the account's address.
    const send = () =>
      sendAnswer(action === bind_otp ? { ...answer, username: email || phone || '' } : answer);
    // If the user keeps the account, the page closes.
    if (action === close_user) askToCloseAccount(requestParams, send, goBack);
    else send();
  }

  return { isBusy: isBusy || isAwaitingIds, submit };
};
