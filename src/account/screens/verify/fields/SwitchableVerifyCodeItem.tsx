import { type ReactNode, useRef } from 'react';
import { LayoutAnimation } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { sendVerifyCode } from '@/account/verification/sendVerifyCode';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import type { VerifyType } from '@/account/verification/vocabulary/VerifyType';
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

/** Types of codes between which the user can switch. `verify_otp` is the code of an authenticator app. */
export type SwitchableType = 'sms_code' | 'email_code' | 'verify_otp';

interface FieldProps extends Omit<CodeInputProps, 'title' | 'label'>, CodeListener {
  action: VerifyCodeAction;
  /** During a sign-in: the token of the current step. */
  tokenData?: { token?: string };
  /** The full account as entered. Unlike masked addresses, it is unique. */
  owner: string;
  /** Types that the step accepts. With `sms_email_code`, the user enters an SMS code, and can add an email code. */
  verifyTypes: VerifyType[];
  /** Masked addresses to which codes are sent. */
  phone: string;
  email: string;
}

interface Props extends FieldProps {
  type: SwitchableType;
  /** Whether codes were sent. The stores outlive the field, so that switching back doesn't send another code. */
  codeSendStore: Record<'phone' | 'email', CodeSendStore>;
  /** During a sign-in: this device's key is bound to the account. */
  isBiometricBound: boolean;
  /** The device has a key, and can sign with it. */
  hasBiometricKeys: boolean;
  signInWithBiometrics: () => void;
}

interface SentProps extends FieldProps {
  type: 'sms_code' | 'email_code';
  store: CodeSendStore;
  children: ReactNode;
}

/** How the codes of a field are sent. */
const codesToSendOf = (type: SentProps['type'], acceptedTypes: VerifyType[]): VerifyCodeType[] => {
  if (type === 'email_code') return ['email'];
  return acceptedTypes.includes('sms_email_code') ? ['sms', 'email'] : ['sms'];
};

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
  const { owner, changeCodeId, changeType, ...input } = props;
  const st = useStr();
  const locale = useLocale();
  const isSms = type === 'sms_code';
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
      codesToSendOf(type, verifyTypes),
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
 * Returns the type to which the user can switch: from an authenticator to a sent code, or the reverse. Undefined if the step
 * doesn't accept it.
 */
const otherTypeOf = (type: SwitchableType, acceptedTypes: VerifyType[]): SwitchableType | undefined => {
  if (type !== 'verify_otp') return acceptedTypes.includes('verify_otp') ? 'verify_otp' : undefined;
  if (acceptedTypes.includes('sms_code') || acceptedTypes.includes('sms_email_code')) return 'sms_code';
  return acceptedTypes.includes('email_code') ? 'email_code' : undefined;
};

/**
 * Field for a verification code by SMS, by email or from an authenticator. A link below it switches to another type of code or, for
 * a sign-in, to biometrics.
 */
export const SwitchableVerifyCodeItem = (props: Props) => {
  const { type, codeSendStore, isBiometricBound, hasBiometricKeys, signInWithBiometrics, ...fieldProps } =
    props;
  const { action, verifyTypes, onChange, changeType } = fieldProps;
  const st = useStr();
  const typeNames = {
    sms_code: st('verify_use_sms'),
    email_code: st('verify_use_email'),
    verify_otp: st('verify_use_authenticator'),
  };
  const otherType = otherTypeOf(type, verifyTypes);
  const canUseBiometrics = action === VerifyCodeAction.login && isBiometricBound && hasBiometricKeys;

  const switchTo = (newType: SwitchableType) => {
    LayoutAnimation.easeInEaseOut();
    changeType?.(newType);
  };
  const chooseOtherWay = () => {
    const isFromSms = type === 'sms_code' && otherType === 'verify_otp';
    const isToSms = type === 'verify_otp' && otherType === 'sms_code';
    // The sheet offers biometrics and a switch between SMS and authenticator. Email codes aren't among its options.
    if (!isFromSms && !isToSms) {
      signInWithBiometrics();
      return;
    }
    appSheet.push({
      content: (
        <SignInAuthChooseView
          other={otherType}
          onBiometrics={signInWithBiometrics}
          onOther={() => switchTo(otherType)}
        />
      ),
    });
  };
  const linkTo = (text: string, open: () => void) => (
    <LinkButton
      text={text}
      onPress={() => {
        onChange('');
        open();
      }}
    />
  );
  const createLink = () => {
    if (canUseBiometrics) return linkTo(st('verify_other_way'), chooseOtherWay);
    return otherType && linkTo(typeNames[otherType], () => switchTo(otherType));
  };

  if (type === 'verify_otp')
    return <AuthenticatorCodeItem {...fieldProps}>{createLink()}</AuthenticatorCodeItem>;
  return (
    <SentCodeField
      key={type}
      {...fieldProps}
      type={type}
      store={type === 'sms_code' ? codeSendStore.phone : codeSendStore.email}
    >
      {createLink()}
    </SentCodeField>
  );
};
