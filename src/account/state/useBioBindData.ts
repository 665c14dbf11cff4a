import { OtpState } from '@/account/client/OtpState';
import { useStr } from '@/base/texts/translate';
import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';
import type { AccountIdentity, AccountInfo } from './accountInfo';

/** Second factors that users can add. */
export const SafeVerifyType = stringEnum('email', 'phone', 'otp');
export type SafeVerifyType = keyof typeof SafeVerifyType;

/** Reasons to add a second factor. */
export enum BindAccountTutorialScene {
  enumBindBiometrics = 'bind_biometrics',
}

/** Mobile country codes of countries whose phone numbers can't be added: mainland China. */
export const getForbiddenCountryMccList = () => ['460', '461'];

const titles = {
  email: 'bind_email_radio_title',
  phone: 'bind_phone_radio_title',
  otp: 'bind_otp_radio_title',
} as const;

/** The type of address that the user can add to the existing one. Empty if phone numbers can't be added. */
const otherAddressTypes = ({ account_type }: AccountIdentity): SafeVerifyType[] => {
  if (account_type !== 'email') return [SafeVerifyType.email];
  // The sister edition (`isDunra`) offers no phone numbers.
  const isPhoneOffered = !Constants.isDunra && !getForbiddenCountryMccList().includes(Constants.mcc);
  return isPhoneOffered ? [SafeVerifyType.phone] : [];
};

/**
 * Second factors of which a user with a single address must add one before binding biometrics. Undefined if the user already has
 * one, or while loading.
 */
export const useBioBindData = ({ userId, accounts = [], otpState }: AccountInfo) => {
  const st = useStr();
  const [firstAccount, ...otherAccounts] = accounts;
  // A guest, or the account is still loading.
  if (!userId || !firstAccount || !otpState) return undefined;
  const hasSecondFactor = otherAccounts.length > 0 || otpState === OtpState.BOUND;
  if (hasSecondFactor) return undefined;
  return {
    scene: BindAccountTutorialScene.enumBindBiometrics,
    bindData: [...otherAddressTypes(firstAccount), SafeVerifyType.otp].map((key) => ({
      name: st(titles[key]),
      key,
    })),
  };
};
