import { AccountCode as AccountKind, isPhoneNumber } from '@/account/errors/inputChecks';
import { type Country, findCountry } from '@/account/regions/getCountryList';
import { toInternationalNumber } from '@/account/regions/phoneNumber';
import { accountInfo } from '@/account/state/accountInfo';
import { ipAvailableData } from '@/base/ip/ipLocation';
import { StorageUtils } from '@/network/store/StorageUtils';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import type { SignParams } from './routes';

/** Sign-in methods. The names are stored on devices. */
export const SignInSignUpItemType = stringEnum(
  'phone',
  'email',
  'apple',
  'facebook',
  'google',
  'line',
  'telegram',
);
export type SignInSignUpItemType = keyof typeof SignInSignUpItemType;

/** Purpose of an account field. */
export const SignType = stringEnum('signIn', 'signUp');
export type SignType = keyof typeof SignType;

/** Initial values of an account field. */
export interface InitialEntry {
  /** Whether `text` is an email address or a phone number. */
  accountKind: AccountKind;
  /** Phone numbers have no area code here, as the form shows that of the country. */
  text: string;
  country: Country;
}

const { EMAIL, PHONE_NUMBER } = AccountKind;

/** Route parameters may be strings if the page was opened by its address. */
const toCountry = (value: unknown) => (isRecord(value) ? findCountry(value.code) : undefined);

export const lastSignInMethod = () => StorageUtils.getString('KEY_LAST_LOGIN_WAY');

/**
 * Separates the area code of a phone number: "+491701234567" becomes "1701234567" with the country Germany. If several countries
 * share the code, prefers the default country. Texts without area code, such as email addresses, stay unchanged.
 */
const splitNumber = (text: string, defaultCountry: Country) => {
  // With an area code, `country` is the one to which it belongs.
  const { number, hasAreaCode, country } = toInternationalNumber(text, defaultCountry);
  const areaCode = `+${country.phoneAreaCode}`;
  return hasAreaCode && number.startsWith(areaCode)
    ? { text: number.slice(areaCode.length), country }
    : { text, country: defaultCountry };
};

/** Completes the phone number of an existing account. It always has an area code, but may be stored without "+". */
const withPlus = (account: string) =>
  isPhoneNumber(account) && !/^(\+|00)/.test(account) ? `+${account}` : account;

/** A number with area code counts as a phone number, whatever kind the user has selected. */
const entryFor = (account: string, country: Country, selectedKind?: AccountKind): InitialEntry => {
  const isNumber = selectedKind === PHONE_NUMBER || toInternationalNumber(account, country).hasAreaCode;
  return { accountKind: isNumber ? PHONE_NUMBER : EMAIL, ...splitNumber(account, country) };
};

/** Initial values from the route parameters, or from the last sign-in on this device. */
export const readInitialEntry = (params: SignParams, type: SignType): InitialEntry => {
  const previous = accountInfo.read();
  const country =
    toCountry(params.countryInfo) ??
    toCountry(previous.countryInfo) ??
    findCountry(ipAvailableData.read()?.location?.country_code) ??
    findCountry(Constants.region) ??
    findCountry('US')!;
  const { account, accountCode: selectedKind } = params;
  // The other sign-in forms pass the text that the user has typed there, and the kind that was selected.
  if (account && selectedKind) return entryFor(account, country, selectedKind);
  // Pages of signed-in users, such as "Change password", only pass the user's account.
  if (account) return entryFor(withPlus(account), country);

  const accountKind =
    selectedKind ?? (lastSignInMethod() === SignInSignUpItemType.phone ? PHONE_NUMBER : EMAIL);
  // The new account has another address or number than the previous one.
  if (type === SignType.signUp) return { accountKind, text: '', country };
  const accountType = accountKind === PHONE_NUMBER ? 'phone_number' : 'email';
  const previousAccount =
    previous.previousAccounts?.find(({ account_type }) => account_type === accountType)?.account ?? '';
  return { accountKind, ...splitNumber(withPlus(previousAccount), country) };
};
