import { useState } from 'react';
import type { StepAnswer } from '@/account/verification/StepRequest';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { AuthenticatorCodeItem } from './fields/AuthenticatorCodeItem';
import { EditVerifyCodeItem, VerifyCodeSendMode } from './fields/EditVerifyCodeItem';
import { deleteSentCodes } from './fields/sentCodes';
import { VerifyCodeCheck } from './fields/VerifyCodeCheck';
import { type CodeField, createCodeAnswer } from './step/codeAnswer';
import { readCodeRejection } from './step/codeErrors';
import { type DisplayedStep, saveCodeId } from './step/displayedStep';
import { stepRequirementsOf } from './step/stepRequirements';
import { useCodeEntry } from './step/useCodeEntry';
import { useMissingCodeIds } from './step/useMissingCodeIds';

/** When a code is sent: when its field is shown, or when it is focused. */
const { auto_s: whenShown, auto_c: whenFocused } = VerifyCodeSendMode;

interface Props {
  action: VerifyCodeAction;
  step: DisplayedStep;
  /** The user's phone number and email address, partly masked. */
  phone: string;
  email: string;
  /** Called if the session has expired, so that no further code can be sent. */
  onExpired: () => void;
  onSubmit: (answer: StepAnswer) => void;
}

/**
 * Form for all verification codes of a transaction, such as a withdrawal. The first is sent immediately, others when their field is
 * focused. If the server rejects a code, the form is mounted anew with a step that contains the error.
 */
export const VerifyCode = ({ action, step, phone, email, onExpired, onSubmit }: Props) => {
  // `retainedState` survives a rejected code, as sent codes remain valid.
  const { request, retainedState } = step;
  const { transaction, paramData, verify_failed: failure } = request;
  const st = useStr();
  const { required, fields } = stepRequirementsOf(request);
  const { codes, errors, fieldPropsOf, markWrong, askForCode } = useCodeEntry(
    step,
    // `isKeptOpen`: the user can try again on this page, so the error text contains the number of remaining attempts.
    readCodeRejection(failure, fields, { action, isKeptOpen: true }),
  );
  const [isBusy, setBusy] = useState(false);

  const { isAwaitingIds, submitOnceIdsArrive } = useMissingCodeIds(step, markWrong);
  function submit() {
    if (isBusy) return;
    keyboardDismiss();
    const { codeIds, phoneField } = retainedState;
    const result = createCodeAnswer({ required, codes, codeIds, phoneField });
    if ('wrong' in result) {
      askForCode(result.wrong);
      return;
    }
    const { answer } = result;
    // When the server sends a code, it returns an id, which the answer must contain. The user has entered the code before that.
    if (!VerifyCodeCheck.hasCodeIds(answer)) {
      submitOnceIdsArrive(answer, submit);
      return;
    }
    deleteSentCodes(action);
    // Never reset, as a rejected code mounts the form anew.
    setBusy(true);
    onSubmit(answer);
  }

  const propsOf = (field: CodeField) => ({
    ...fieldPropsOf(field),
    hasAutoFocus: field === fields[0],
    onSubmit: submit,
  });
  const sentCodePropsOf = (field: 'sms_code' | 'email_code') => ({
    ...propsOf(field),
    action,
    token: paramData.token,
    txnId: transaction?.txn_id,
    mode: field === fields[0] ? whenShown : whenFocused,
    cancel: onExpired,
    changeCodeId: (codeId: string, key: 'sms_code' | 'voice_code' | 'email_code') =>
      saveCodeId(step, codeId, key),
  });

  return (
    <>
      {required.sms_code && (
        <EditVerifyCodeItem
          {...sentCodePropsOf('sms_code')}
          type="sms"
          title={st('verify_code_goes_to', { account: phone })}
          label={st('verify_code_sms')}
          codeSendStore={retainedState.codeSendStore.phone}
        />
      )}
      {required.email_code && (
        <EditVerifyCodeItem
          {...sentCodePropsOf('email_code')}
          type="email"
          title={st('verify_code_goes_to', { account: email })}
          label={st('verify_code_email')}
          codeSendStore={retainedState.codeSendStore.email}
        />
      )}
      {required.verify_otp && <AuthenticatorCodeItem {...propsOf('verify_otp')} />}
      {/* Errors of the last codes are hidden while the next ones are checked. */}
      <FormError text={isBusy ? undefined : errors.form} />
      <VButton
        type={VButtonType.primary}
        text={st('trade_enter')}
        loading={isBusy || isAwaitingIds}
        onPress={submit}
      />
    </>
  );
};
