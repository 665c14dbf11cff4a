import { LayoutAnimation } from 'react-native';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { useStr } from '@/base/texts/translate';
import { LinkButton } from '@/component/form/LinkButton';
import { appSheet } from '@/component/sheet/appSheet';
import { AuthenticatorCodeItem } from './AuthenticatorCodeItem';
import type { CodeSendStore } from './codeSendState';
import { SentCodeItem, type SentCodeItemProps } from './SentCodeItem';
import { SignInAuthChooseView } from './SignInAuthChooseView';

/** Types of codes between which the user can switch. `verify_otp` is the code of an authenticator app. */
export type SwitchableType = 'sms_code' | 'email_code' | 'verify_otp';

interface Props extends SentCodeItemProps {
  type: SwitchableType;
  /** Called when the user switches to another type. */
  changeType: (type: SwitchableType) => void;
  /** Whether codes were sent. The stores outlive the field, so that switching back doesn't send another code. */
  codeSendStore: Record<'phone' | 'email', CodeSendStore>;
  /** During a sign-in: this device's key is bound to the account. */
  isBiometricBound: boolean;
  /** The device has a key, and can sign with it. */
  hasBiometricKeys: boolean;
  signInWithBiometrics: () => void;
}

/**
 * Returns the type to which the user can switch: from an authenticator to a sent code, or the reverse. Undefined if the step
 * doesn't accept it.
 */
const otherTypeOf = (type: SwitchableType, acceptedTypes: VerifyType[]): SwitchableType | undefined => {
  if (type !== 'verify_otp') return acceptedTypes.includes('verify_otp') ? 'verify_otp' : undefined;
  // `sms_email_code`: an SMS code, to which the user can add an email code.
  if (acceptedTypes.includes('sms_code') || acceptedTypes.includes('sms_email_code')) return 'sms_code';
  return acceptedTypes.includes('email_code') ? 'email_code' : undefined;
};

/**
 * Field for a verification code by SMS, by email or from an authenticator. A link below it switches to another type of code or, for
 * a sign-in, to biometrics.
 */
export const SwitchableVerifyCodeItem = (props: Props) => {
  const {
    type,
    changeType,
    codeSendStore,
    isBiometricBound,
    hasBiometricKeys,
    signInWithBiometrics,
    ...fieldProps
  } = props;
  const { action, verifyTypes, onChange } = fieldProps;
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
    changeType(newType);
  };
  /** Lets the user choose between biometrics and the other type of code. */
  const chooseOtherWay = () => {
    // The sheet offers biometrics and a switch between SMS and authenticator. Without such a switch, biometrics start at once.
    if (!otherType || type === 'email_code' || otherType === 'email_code') {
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
    <SentCodeItem
      key={type}
      {...fieldProps}
      type={type}
      store={type === 'sms_code' ? codeSendStore.phone : codeSendStore.email}
    >
      {createLink()}
    </SentCodeItem>
  );
};
