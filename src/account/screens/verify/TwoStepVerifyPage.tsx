import { View } from 'react-native';
import { useKeysExist } from '@/account/deviceKeys/useKeysExist';
import { Desensitized } from '@/account/state/Desensitized';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { LinkButton } from '@/component/form/LinkButton';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { CodeInput } from './fields/CodeInput';
import { RequiredCodeFields } from './fields/RequiredCodeFields';
import { SwitchableVerifyCodeItem } from './fields/SwitchableVerifyCodeItem';
import { HelpArea } from './HelpArea';
import type { TwoStepVerifyParams } from './routes';
import type { CodeField } from './step/codeAnswer';
import { type DisplayedStep, displayedStepOf, saveCodeId } from './step/displayedStep';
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
 * Form for a verification step. The step can require several codes (`required`), and one more whose type the user selects among
 * several (`offered`). If it requires no code at all, the user confirms it by biometrics.
 */
const TwoStepForm = ({ params, step, clockOffset }: FormProps) => {
  const { action, requestParams, pageFrom, phone = '', email = '' } = params;
  const { paramData } = requestParams;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const hasDeviceKey = useKeysExist();
  const [maskedPhone, maskedEmail] = useMaskAccounts(paramData.accounts);
  const form = useTwoStepVerify(params, step, clockOffset);
  const { requirements, selectedType, biometrics, errors, submit, isBusy } = form;
  const { required, offered, fields } = requirements;

  // New users see the full address, to check for typos.
  const isSignUp = pageFrom === VerifyPageFrom.signUp;
  const displayedPhone = isSignUp ? phone : maskedPhone || Desensitized.desensitizedPhone(phone);
  const displayedEmail = isSignUp ? email : maskedEmail || Desensitized.desensitizedEmail(email);

  const fieldPropsOf = (field: CodeField) => ({
    ...form.fieldPropsOf(field),
    hasAutoFocus: field === fields[0],
    onSubmit: submit,
  });
  return (
    <VerifyLayout title={isSignUp ? st('verify_title_sign_up') : st('verify_title')}>
      <RequiredCodeFields
        params={params}
        step={step}
        required={required}
        displayedPhone={displayedPhone}
        displayedEmail={displayedEmail}
        fieldPropsOf={fieldPropsOf}
        cancel={form.cancel}
      />
      {selectedType && (
        <SwitchableVerifyCodeItem
          {...fieldPropsOf('selectedCode')}
          changeCodeId={(codeId, field) => saveCodeId(step, codeId, field)}
          changeType={form.selectType}
          action={action}
          owner={email || phone}
          tokenData={paramData}
          verifyTypes={offered}
          type={selectedType}
          phone={displayedPhone}
          email={displayedEmail}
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
          {...fieldPropsOf('additionalEmailCode')}
          title={st('verify_code_sent_to', { account: displayedEmail })}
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
