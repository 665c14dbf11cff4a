import { View } from 'react-native';
import { useKeysExist } from '@/account/deviceKeys/useKeysExist';
import { Desensitized } from '@/account/state/Desensitized';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { LinkButton } from '@/component/form/LinkButton';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { AuthenticatorCodeItem } from './fields/AuthenticatorCodeItem';
import { CodeInput } from './fields/CodeInput';
import { ResendVerifyCodeItem } from './fields/ResendVerifyCodeItem';
import { RadioVerifyType } from './fields/ReVerifySheetView';
import type { CodeListener } from './fields/sendCode';
import { SwitchableVerifyCodeItem } from './fields/SwitchableVerifyCodeItem';
import { useCodeFieldTitle } from './fields/useCodeFieldTitle';
import { HelpArea } from './HelpArea';
import type { TwoStepVerifyParams } from './routes';
import type { CodeField } from './step/codeAnswer';
import { type DisplayedStep, displayedStepOf, saveCodeId, saveRetainedState } from './step/displayedStep';
import { UnlessStepClosed } from './step/UnlessStepClosed';
import { useMaskAccounts } from './step/useMaskAccounts';
import { useLocalTimeOffset } from './useLocalTimeOffset';
import { useTwoStepVerify } from './useTwoStepVerify';
import { VerificationExpired } from './VerificationExpired';
import { VerifyLayout } from './VerifyLayout';
import { VerifyPageFrom } from './VerifyPageFrom';

interface FormProps {
  /** `requestParams` is the request for this step. The server rejects wrong codes with a new one, which starts another attempt. */
  params: TwoStepVerifyParams;
  step: DisplayedStep;
  /** Milliseconds by which the device's clock is ahead. Explains wrong codes of authenticator apps. */
  clockOffset: number;
}

/**
 * Fields for the codes that a verification step requires. Some types of code are mandatory (`required`), each with its own field.
 * Of others (`offered`), the user selects one, which is entered in the field `choice`. If the step requires no code at all, the
 * user confirms it by biometrics.
 */
const TwoStepForm = ({ params, step, clockOffset }: FormProps) => {
  const { action, requestParams, pageFrom, phone = '', email = '' } = params;
  const { paramData } = requestParams;
  const fullAccount = email || phone;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // The argument makes the hook check again for each attempt.
  const hasDeviceKey = useKeysExist(requestParams);
  const [maskedPhone, maskedEmail] = useMaskAccounts(paramData.accounts);
  const form = useTwoStepVerify(params, step, clockOffset);
  const { requirements, choice: selectedType, biometrics, fieldPropsOf, errors, submit, isBusy } = form;
  const { required, offered, fields } = requirements;
  const [firstField] = fields;

  // New users see the full address, to check for typos.
  const isSignUp = pageFrom === VerifyPageFrom.signUp;
  const phoneText = isSignUp ? phone : maskedPhone || Desensitized.desensitizedPhone(phone);
  const emailText = isSignUp ? email : maskedEmail || Desensitized.desensitizedEmail(email);
  const phoneTitle = useCodeFieldTitle(step.retainedState.codeSendStore.phone, phoneText);
  const emailTitle = useCodeFieldTitle(step.retainedState.codeSendStore.email, emailText);

  const fieldProps = (field: CodeField) => ({
    ...fieldPropsOf(field),
    hasAutoFocus: field === firstField,
    onSubmit: submit,
  });
  const listener: CodeListener = {
    changeCodeId: (codeId, field) => saveCodeId(step, codeId, field),
    changeType: (field) => {
      if (field === 'sms_code' || field === 'voice_code') saveRetainedState(step, { phoneField: field });
    },
  };
  const sendOptions = {
    ...listener,
    action,
    owner: fullAccount,
    tokenData: paramData,
    pageFrom,
    // Ways to send another code to a phone. Email fields ignore them.
    items: [
      { id: RadioVerifyType.SMS, title: st('verify_by_sms') },
      { id: RadioVerifyType.VOICE, title: st('verify_by_voice') },
    ],
    defaultType: RadioVerifyType.SMS,
    cancel: form.cancel,
  };

  return (
    <VerifyLayout title={isSignUp ? st('verify_title_sign_up') : st('verify_title')}>
      {required.sms_code && (
        <ResendVerifyCodeItem
          {...fieldProps('sms_code')}
          {...sendOptions}
          kind="sms_code"
          account={phone || maskedPhone}
          title={phoneTitle}
          label={st('verify_code_sms')}
          codeSendStore={step.retainedState.codeSendStore.phone}
        />
      )}
      {required.email_code && (
        <ResendVerifyCodeItem
          {...fieldProps('email_code')}
          {...sendOptions}
          kind="email_code"
          account={email || maskedEmail}
          title={emailTitle}
          label={st('verify_code_email')}
          codeSendStore={step.retainedState.codeSendStore.email}
        />
      )}
      {required.verify_otp && (
        <AuthenticatorCodeItem {...fieldProps('verify_otp')}>
          <LinkButton
            text={st('verify_authenticator_lost')}
            onPress={() => navigate('GoogleAuth', { account: fullAccount })}
          />
        </AuthenticatorCodeItem>
      )}
      {selectedType && (
        <SwitchableVerifyCodeItem
          {...fieldProps('choice')}
          {...listener}
          changeType={(field) => {
            listener.changeType?.(field);
            // A voice call only replaces the message: the selected type stays `sms_code`.
            if (field !== 'voice_code') form.choose(field);
          }}
          action={action}
          owner={fullAccount}
          tokenData={paramData}
          verifyTypes={offered}
          type={selectedType}
          phone={phoneText}
          email={emailText}
          codeSendStore={step.retainedState.codeSendStore}
          // The user can sign in by biometrics instead if both are true: the server accepts this device's key, and the device
          // still has it.
          isBiometricBound={Object.values(paramData.has_biometric_keys ?? {}).some(Boolean)}
          hasBiometricKeys={hasDeviceKey && biometrics.canSign}
          signInWithBiometrics={biometrics.confirm}
        />
      )}
      {selectedType === 'sms_code' && offered.includes(VerifyType.sms_email_code) && (
        <CodeInput
          // With this type, the server has sent a second code to the email address. The user may enter it, too, but doesn't have
          // to.
          {...fieldProps('choiceEmail')}
          title={st('verify_code_sent_to', { account: emailText })}
          label={st('verify_code_email')}
        />
      )}
      <FormError text={errors.form} />
      {fields.length > 0 ? (
        <VButton
          type={VButtonType.primary}
          text={isSignUp ? st('verify_continue') : st('trade_enter')}
          loading={isBusy}
          onPress={submit}
        />
      ) : (
        <>
          <VButton
            type={VButtonType.primary}
            text={st('verify_use_biometrics')}
            disabled={!biometrics.canSign}
            onPress={biometrics.confirm}
          />
          {params.verifyAnotherWay && (
            <LinkButton text={st('verify_other_way')} onPress={params.verifyAnotherWay} />
          )}
        </>
      )}
      <HelpArea
        sendsCodes={fields.some((field) => field !== 'verify_otp')}
        newPhone={isSignUp && required.sms_code ? phone : undefined}
      />
      {biometrics.isBusy && (
        <View role="status" aria-label={st('common_loading')} style={style.loadingOverlay}>
          <LoadingRing size={68} color={theme.link} />
        </View>
      )}
    </VerifyLayout>
  );
};

/** Asks for verification codes or biometrics during a session. Each attempt starts with empty fields. */
export default function TwoStepVerifyPage() {
  const params = useParams('TwoStepVerify');
  const clockOffset = useLocalTimeOffset();
  const { action, requestParams } = params ?? {};
  // After a reload in the browser, the session is missing.
  if (!action || typeof requestParams?.verify !== 'function') return <VerificationExpired />;
  const step = displayedStepOf(requestParams);
  return (
    <UnlessStepClosed request={requestParams}>
      <TwoStepForm
        key={step.id}
        params={{ ...params, action, requestParams }}
        step={step}
        clockOffset={clockOffset}
      />
    </UnlessStepClosed>
  );
}

const styles = createStyles((t) => ({
  loadingOverlay: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bg,
  },
}));
