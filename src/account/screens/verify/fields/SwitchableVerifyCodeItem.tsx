import { type ReactNode, useRef } from 'react';
import { LayoutAnimation } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { sendVerifyCode } from '@/account/verification/sendVerifyCode';
import { VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { $st, useLocale, useStr } from '@/base/texts/translate';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { appSheet } from '@/component/sheet/appSheet';
import { AuthenticatorCodeItem } from './AuthenticatorCodeItem';
import type { CodeInputProps } from './CodeInput';
import { type CodeSendStore, isUnsent } from './codeSendState';
import { ManualVerifyCodeItem } from './ManualVerifyCodeItem';
import { type CodeListener, sendCode } from './sendCode';
import { SignInAuthChooseView } from './SignInAuthChooseView';
import { useCodeFieldTitle } from './useCodeFieldTitle';

/**
 * Types of codes between which the user can switch. The same names are methods that a step accepts (`VerifyType`), and request
 * fields for the typed codes (`VerifyDataKey`). `VerifyCodeType` differs: it is the way to send a code, such as "sms".
 */
export type SwitchableType = 'sms_code' | 'email_code' | 'verify_otp';

interface Props extends Omit<CodeInputProps, 'title' | 'label'>, CodeListener {
  action: VerifyCodeAction;
  /** During a sign-in: the token of the current step. */
  tokenData?: { token?: string };
  /** The full account as entered. Unlike masked addresses, it is unique. */
  owner: string;
  /** Types that the step accepts. */
  verifyTypes: VerifyType[];
  type: SwitchableType;
  /** Masked addresses to which codes are sent. */
  phone: string;
  email: string;
  /** Whether codes were sent. The stores outlive the field, so that switching back doesn't send another code. */
  codeSendStore: Record<'phone' | 'email', CodeSendStore>;
  /** During a sign-in: this device's key is bound to the account. */
  isBiometricBound: boolean;
  /** The device has a key, and can sign with it. */
  hasBiometricKeys: boolean;
  signInWithBiometrics: () => void;
}

interface SentProps extends Omit<Props, 'type' | 'codeSendStore' | 'isBiometricBound' | 'hasBiometricKeys'> {
  type: 'sms_code' | 'email_code';
  store: CodeSendStore;
  children: ReactNode;
}

/** Field for a code that is sent by SMS or email. Sends the first one when it is shown. */
const SentCodeField = ({
  type,
  store,
  action,
  tokenData,
  verifyTypes,
  phone,
  email,
  ...props
}: SentProps) => {
  const { owner, changeCodeId, changeType, signInWithBiometrics: _unused, ...input } = props;
  const st = useStr();
  const locale = useLocale();
  const isSms = type === VerifyType.sms_code;
  const firstType = isSms ? VerifyCodeType.sms : VerifyCodeType.email;
  // `sms_email_code` stands for an SMS code to which the user can add an email code, so both are sent.
  const sendsSmsAndEmail = isSms && verifyTypes.includes(VerifyType.sms_email_code);
  const isMounted = useRef(false);
  const send = () =>
    sendCode(
      {
        codeSendStore: store,
        // Identifies the sent code, which stays usable if the server refuses to send a new one so soon.
        purpose: `${action} ${owner} ${isSms ? phone : email}`,
        action,
        request: (types) => sendVerifyCode(action, types, locale, tokenData),
        textOf: (failure) => parseErrorTips($st, failure),
        changeCodeId,
        // A late response must not switch back to the previous type.
        changeType: (field) => {
          if (isMounted.current) changeType?.(field);
        },
      },
      sendsSmsAndEmail ? [firstType, VerifyCodeType.email] : [firstType],
    );
  useEffectOnce(() => {
    isMounted.current = true;
    if (isUnsent(store.value)) send();
    return () => {
      isMounted.current = false;
    };
  });
  return (
    <ManualVerifyCodeItem
      {...input}
      title={useCodeFieldTitle(store, isSms ? phone : email)}
      label={isSms ? st('verify_code_sms') : st('verify_code_email')}
      codeSendStore={store}
      onSend={send}
      sendsOnMount
    />
  );
};

/**
 * Field for a verification code by SMS, by email or from an authenticator. A link below it switches to another type of code or, for
 * a sign-in, to biometrics.
 */
export const SwitchableVerifyCodeItem = (props: Props) => {
  const { type, codeSendStore, isBiometricBound, hasBiometricKeys, ...fieldProps } = props;
  const { action, verifyTypes, onChange, changeType, signInWithBiometrics } = fieldProps;
  const st = useStr();
  const isOtp = type === VerifyType.verify_otp;
  const hasSms = verifyTypes.some(
    (kind) => kind === VerifyType.sms_code || kind === VerifyType.sms_email_code,
  );
  const sentCodeType = hasSms ? VerifyDataKey.sms_code : VerifyDataKey.email_code;
  // The type to which the link below the field switches: from the authenticator to a sent code, or the reverse.
  const nextType = isOtp ? sentCodeType : VerifyDataKey.verify_otp;
  // Whether the step accepts that type. `hasSms` also covers "sms_email_code", with which `verifyTypes` lacks "sms_code".
  const hasNextType = (isOtp && hasSms) || verifyTypes.includes(nextType);
  const canUseBiometrics = action === VerifyCodeAction.login && isBiometricBound && hasBiometricKeys;

  const switchTo = (field: VerifyDataKey) => {
    LayoutAnimation.easeInEaseOut();
    changeType?.(field);
  };
  const switchMethod = () => {
    onChange('');
    if (!canUseBiometrics) {
      switchTo(nextType);
      return;
    }
    // The sheet offers biometrics, and to switch between SMS and authenticator. With email codes, or without another type,
    // biometrics start immediately.
    const switchesWithEmail = nextType === VerifyDataKey.email_code || type === VerifyType.email_code;
    if (!hasNextType || switchesWithEmail) {
      signInWithBiometrics();
      return;
    }
    appSheet.push({
      content: (
        <SignInAuthChooseView
          other={nextType}
          onBiometrics={signInWithBiometrics}
          onOther={() => switchTo(nextType)}
        />
      ),
    });
  };

  const methodNames = {
    sms_code: st('verify_use_sms'),
    email_code: st('verify_use_email'),
    verify_otp: st('verify_use_authenticator'),
  };
  const link = (canUseBiometrics || hasNextType) && (
    <LinkButton
      text={canUseBiometrics ? st('verify_other_way') : methodNames[nextType]}
      onPress={switchMethod}
    />
  );
  if (type === VerifyType.verify_otp)
    return <AuthenticatorCodeItem {...fieldProps}>{link}</AuthenticatorCodeItem>;
  return (
    <SentCodeField
      key={type}
      {...fieldProps}
      type={type}
      store={type === VerifyType.sms_code ? codeSendStore.phone : codeSendStore.email}
    >
      {link}
    </SentCodeField>
  );
};
