import type { TwoStepVerifyParams } from '@/account/screens/verify/routes';
import type { CodeField, RequireInfo } from '@/account/screens/verify/step/codeAnswer';
import {
  type DisplayedStep,
  saveCodeId,
  saveRetainedState,
} from '@/account/screens/verify/step/displayedStep';
import { useMaskAccounts } from '@/account/screens/verify/step/useMaskAccounts';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { LinkButton } from '@/component/form/LinkButton';
import { AuthenticatorCodeItem } from './AuthenticatorCodeItem';
import type { CodeInputProps } from './CodeInput';
import { ResendVerifyCodeItem } from './ResendVerifyCodeItem';
import { RadioVerifyType } from './ReVerifySheetView';
import type { CodeListener } from './sendCode';
import { useCodeFieldTitle } from './useCodeFieldTitle';

interface Props {
  params: TwoStepVerifyParams;
  step: DisplayedStep;
  /** Types of codes that the step requires. */
  required: RequireInfo;
  /** Addresses in the titles of the fields. */
  displayedPhone: string;
  displayedEmail: string;
  fieldPropsOf: (field: CodeField) => Omit<CodeInputProps, 'title' | 'label'>;
  /** Ends the verification. Called if its session has expired. */
  cancel: () => void;
}

/** A field for each code that a verification step requires. */
export const RequiredCodeFields = (props: Props) => {
  const { params, step, required, displayedPhone, displayedEmail, fieldPropsOf, cancel } = props;
  const { action, requestParams, pageFrom, phone = '', email = '' } = params;
  const { paramData } = requestParams;
  const { codeSendStore } = step.retainedState;
  const fullAccount = email || phone;
  const st = useStr();
  const [maskedPhone, maskedEmail] = useMaskAccounts(paramData.accounts);
  // Sent codes are stored by address. The masked one is used if the page was opened without the full one.
  const phoneAccount = phone || maskedPhone;
  const emailAccount = email || maskedEmail;
  const phoneTitle = useCodeFieldTitle(codeSendStore.phone, displayedPhone);
  const emailTitle = useCodeFieldTitle(codeSendStore.email, displayedEmail);

  /** The answer must contain how the last phone code was sent. */
  const savePhoneCodeType: CodeListener['changeType'] = (type) => {
    if (type === 'sms_code' || type === 'voice_code') saveRetainedState(step, { phoneField: type });
  };
  const sendOptions = {
    action,
    owner: fullAccount,
    tokenData: paramData,
    pageFrom,
    changeCodeId: (codeId: string, field: Parameters<CodeListener['changeCodeId']>[1]) =>
      saveCodeId(step, codeId, field),
    // Ways to send another code to a phone. The email field ignores them.
    items: [
      { id: RadioVerifyType.SMS, title: st('verify_by_sms') },
      { id: RadioVerifyType.VOICE, title: st('verify_by_voice') },
    ],
    defaultType: RadioVerifyType.SMS,
    cancel,
  };
  return (
    <>
      {required.sms_code && (
        <ResendVerifyCodeItem
          {...fieldPropsOf('sms_code')}
          {...sendOptions}
          kind="sms_code"
          changeType={savePhoneCodeType}
          account={phoneAccount}
          title={phoneTitle}
          label={st('verify_code_sms')}
          codeSendStore={codeSendStore.phone}
        />
      )}
      {required.email_code && (
        <ResendVerifyCodeItem
          {...fieldPropsOf('email_code')}
          {...sendOptions}
          kind="email_code"
          account={emailAccount}
          title={emailTitle}
          label={st('verify_code_email')}
          codeSendStore={codeSendStore.email}
        />
      )}
      {required.verify_otp && (
        <AuthenticatorCodeItem {...fieldPropsOf('verify_otp')}>
          <LinkButton
            text={st('verify_authenticator_lost')}
            onPress={() => navigate('GoogleAuth', { account: fullAccount })}
          />
        </AuthenticatorCodeItem>
      )}
    </>
  );
};
