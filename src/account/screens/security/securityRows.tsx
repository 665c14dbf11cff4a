/*
 * Builds the rows of the security page, each of which reads one part of the account's state and
 * turns it into the value, check mark and target page of a `SettingItem`. The rows share no state
 * with each other, so each can load and update on its own. Those for passkeys, biometrics, the
 * anti-phishing code and devices hand their hook whether the page is active. A row stays pressable
 * while its value is still loading.
 */
import BadgeCheck from 'lucide-react-native/icons/badge-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import KeyRound from 'lucide-react-native/icons/key-round';
import Mail from 'lucide-react-native/icons/mail';
import MailCheck from 'lucide-react-native/icons/mail-check';
import MonitorSmartphone from 'lucide-react-native/icons/monitor-smartphone';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { usePasskeyList } from '@/account/deviceKeys/usePasskeyList';
import { usePasskeySupported } from '@/account/deviceKeys/usePasskeySupported';
import { useKycData } from '@/account/kyc/kycSlice';
import { KycState, kycStateNames, kycStateOf } from '@/account/kyc/kycState';
import { TOTP_SCHEME } from '@/account/screens/authenticator/authenticatorApp';
import { useInstalledApp } from '@/account/screens/authenticator/useInstalledApp';
import { useSignedDevices } from '@/account/screens/devices/useSignedDevices';
import { useAccountInfo } from '@/account/state/accountHooks';
import { Desensitized } from '@/account/state/Desensitized';
import { findAddress } from '@/account/state/displayAccount';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/row/SettingItem';
import { Constants } from '@/platform/build/constants';
import { useAntiPhishing } from './antiPhishing/useAntiPhishing';

/**
 * What differs between the two kinds of address. `mask` belongs to its kind, as an email address
 * and a phone number are shortened differently.
 */
const addresses = {
  email: {
    icon: Mail,
    title: 'account_kind_email',
    bindType: AccountType.email,
    mask: Desensitized.desensitizedEmail,
  },
  phone: {
    icon: Smartphone,
    title: 'bind_phone_radio_title',
    bindType: AccountType.phoneNumber,
    mask: Desensitized.desensitizedPhone,
  },
} as const;

/**
 * An address for signing in and for verification codes, or a button to add one. In all rows of the security page, an undefined
 * `value` means that the state is loading, and `isOn` adds a check mark.
 */
export const AddressRow = ({ kind }: { kind: keyof typeof addresses }) => {
  const st = useStr();
  const { icon, title, bindType, mask } = addresses[kind];
  // An empty string stands for a missing address. `isOn` compares with exactly that, so an
  // undefined result would get the check mark beside the text for adding one.
  const address = findAddress(useAccountInfo().accounts, bindType);
  return (
    <SettingItem
      noDivider
      icon={icon}
      title={st(title)}
      value={address ? mask(address) : st('word_add')}
      isOn={address !== ''}
      onPress={() => navigate('AccountBindPage', { bindType })}
    />
  );
};

/**
 * Needs an entry for each state that `otpState` can have, as the row looks its text up here
 * without a fallback.
 */
const otpStates = { [OtpState.BOUND]: 'security_bound', [OtpState.UNBOUND]: 'word_add' } as const;

/**
 * Shows whether an authenticator is bound, and recommends it only once the state is known to be
 * unbound. While `otpState` is undefined, there is neither a text nor a tag.
 */
export const AuthenticatorRow = () => {
  const st = useStr();
  const { otpState } = useAccountInfo();
  // Browsers can't check whether an authenticator app is installed.
  const isAppInstalled = useInstalledApp(TOTP_SCHEME) || Constants.os === 'web';
  // A bound user goes to `GoogleAuth` even if no app is found on this device, since the app may be
  // on another one. Only an unbound user without an app is sent to `GAInstallPage`.
  const isBound = otpState === OtpState.BOUND;
  return (
    <SettingItem
      noDivider
      icon={ShieldCheck}
      title={st('bind_otp_radio_title')}
      value={otpState && st(otpStates[otpState])}
      isOn={isBound}
      tag={otpState === OtpState.UNBOUND ? st('word_recommended') : undefined}
      onPress={() => navigate(isBound || isAppInstalled ? 'GoogleAuth' : 'GAInstallPage')}
    />
  );
};

export const PasskeyRow = () => {
  const st = useStr();
  const isSupported = usePasskeySupported();
  // Undefined until the list is there, which differs from 0. A list of 3 shows "3" with a check
  // mark, an empty one shows `emptyText` without it.
  const count = usePasskeyList(usePageActive()).passkeyList?.length;
  // Matters only for an empty list: a device without passkey support still shows the count of
  // existing passkeys.
  const emptyText = st(isSupported ? 'word_add' : 'passkey_not_here');
  return (
    <SettingItem
      noDivider
      icon={KeyRound}
      title={st('passkey_list_title')}
      value={count === 0 ? emptyText : count?.toString()}
      isOn={Boolean(count)}
      onPress={() => navigate('PasskeyManagePage')}
    />
  );
};

/**
 * A component of its own, so that its hooks run only where `BiometricsRow` renders it. Hooks can't
 * be called conditionally within one component.
 */
const SupportedBiometricsRow = () => {
  const st = useStr();
  // Has three states: undefined while loading, then true or false. The value below tests for
  // undefined first, because a plain truth test would show a loading state as not bound.
  const isBound = useBiometricBound(usePageActive());
  return (
    <SettingItem
      noDivider
      icon={Fingerprint}
      title={st('biometrics_title')}
      value={isBound === undefined ? undefined : st(isBound ? 'security_bound' : 'word_add')}
      isOn={isBound}
      onPress={() => navigate('BiometricsAuth')}
    />
  );
};

/** Hidden on devices that can't protect a key, neither for the account nor for the on-chain wallet (`Trelm`). */
export const BiometricsRow = () => {
  // One of the checks is enough, and later ones are skipped after the first that holds.
  const canGuardKey =
    BiometryUtils.isDeviceInSafeList() ||
    BiometryUtils.isDeviceInPasscodeList() ||
    BiometryUtils.isSpecialSupportTrelm();
  // React renders nothing for `false`, so the row disappears without leaving a gap.
  return canGuardKey && <SupportedBiometricsRow />;
};

/**
 * Shows the name of the user's verification state. The check mark is reserved for `levelTwo`;
 * every other state shows its name alone.
 */
export const IdentityRow = () => {
  const st = useStr();
  const kycData = useKycData();
  // The state is derived only from loaded data. Until then it stays undefined, and so does the
  // row's value.
  const state = kycData && kycStateOf(kycData);
  return (
    <SettingItem
      noDivider
      icon={BadgeCheck}
      title={st('account_secure_kyc_title')}
      value={state && st(kycStateNames[state])}
      isOn={state === KycState.levelTwo}
      onPress={() => navigate('KycResultPage')}
    />
  );
};

/**
 * Shows the code itself, unmasked, so that users can compare it with the one in their emails.
 */
export const AntiPhishingRow = () => {
  const st = useStr();
  // Empty if the user has set no code, undefined while loading.
  const { data } = useAntiPhishing(usePageActive());
  // The type check separates loading from "no code". Undefined gives no value, an empty string
  // gives the text for adding one, and a code such as "abc" gives "abc" and the check mark.
  return (
    <SettingItem
      noDivider
      icon={MailCheck}
      title={st('anti_phishing_title')}
      value={typeof data === 'string' ? data || st('word_add') : undefined}
      isOn={Boolean(data)}
      onPress={() => navigate('AntiPhishingPage')}
    />
  );
};

/**
 * Shows on how many devices the user is signed in. It passes no `isOn`, since a number of devices
 * is no protection that could be switched on.
 */
export const DevicesRow = () => {
  const st = useStr();
  const { current_device, logged_device } = useSignedDevices(usePageActive()).deviceList;
  // This device is listed apart from the others, so both lists are added: 1 and 2 give "3". A sum
  // of 0 counts as still loading and shows no value.
  const count = current_device.length + logged_device.length;
  return (
    <SettingItem
      noDivider
      icon={MonitorSmartphone}
      title={st('device_title')}
      value={count ? String(count) : undefined}
      onPress={() => navigate('SignedDevicesPage')}
    />
  );
};

/** Hidden until the user's membership has loaded. */
export const CancelAccountItem = () => {
  const st = useStr();
  const { userId, membership } = useAccountInfo();
  // Both are needed: a membership alone doesn't show the row, nor does a user id without one.
  if (!userId || !membership) return null;
  return (
    <SettingItem
      noDivider
      icon={CircleX}
      title={st('close_account')}
      onPress={() => navigate('CloseAccountTipsPage')}
    />
  );
};
