import { OtpState } from '@/account/client/OtpState';
import { useStr } from '@/base/texts/translate';
import { named } from '@/network/named';
import { Constants } from '@/platform/build/constants';
import type { AccountInfo } from './accountInfo';

/** The second factors that a user can be asked to bind. */
export const SafeVerifyType = named('email', 'phone', 'otp');
export type SafeVerifyType = keyof typeof SafeVerifyType;

/** What a user binds a second factor for. */
export enum BindAccountTutorialScene {
  enumBindBiometrics = 'bind_biometrics',
}

/** Mobile country codes of places whose phone numbers can't be bound: mainland China. */
export const getForbiddenCountryMccList = () => ['460', '461'];

const titles = {
  email: 'bind_email_radio_title',
  phone: 'bind_phone_radio_title',
  otp: 'bind_otp_radio_title',
} as const;

/** What a user with a single address must bind before the phone's biometric key can stand for them, if anything. */
export const useBioBindData = ({ userId, accounts = [], otpState }: AccountInfo) => {
  const st = useStr();
  const [only, ...others] = accounts;
  if (!userId || !only || others.length > 0 || !otpState || otpState === OtpState.BOUND) return undefined;
  const isPhoneOffered = !Constants.isDunra && !getForbiddenCountryMccList().includes(Constants.mcc);
  const second: SafeVerifyType[] =
    only.account_type === 'email' ? (isPhoneOffered ? ['phone'] : []) : ['email'];
  return {
    scene: BindAccountTutorialScene.enumBindBiometrics,
    bindData: [...second, SafeVerifyType.otp].map((key) => ({ name: st(titles[key]), key })),
  };
};
