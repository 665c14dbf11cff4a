import { AccountCode, isPhoneNumber } from '@/account/errors/inputChecks';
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
  accountCode: AccountCode;
  text: string;
  country: Country;
}

const { EMAIL, PHONE_NUMBER } = AccountCode;

/** Route parameters may be strings if the page was opened by its address. */
const toCountry = (value: unknown) => (isRecord(value) ? findCountry(value.code) : undefined);

export const lastSignInMethod = () => StorageUtils.getString('KEY_LAST_LOGIN_WAY');

/**
 * Splits a number that includes its area code. Other texts stay unchanged. If several countries share the code, prefers the
 * default country.
 */
const splitNumber = (account: string, defaultCountry: Country) => {
  // `hasAreaCode`: the text includes an area code, which then determines `country`.
  const { number, hasAreaCode, country } = toInternationalNumber(account, defaultCountry);
  const code = `+${country.phoneAreaCode}`;
  return hasAreaCode && number.startsWith(code)
    ? { text: number.slice(code.length), country }
    : { text: account, country: defaultCountry };
};

/** Accounts are identified by their full number, which may be stored without "+". */
const withPlus = (account: string) =>
  isPhoneNumber(account) && !/^(\+|00)/.test(account) ? `+${account}` : account;

/**
 * The email address or phone number that the previous page has passed on. Sign-in pages pass the user's input and its type
 * (`accountCode`). Other pages pass the name of an account without a type, so the type is determined from the text.
 */
const entryFromParams = (
  account: string,
  accountCode: AccountCode | undefined,
  country: Country,
): InitialEntry => {
  // Only account names are completed by "+": if the user has typed a number without it, it has no area code.
  const text = accountCode ? account : withPlus(account);
  const isNumber = accountCode === PHONE_NUMBER || toInternationalNumber(text, country).hasAreaCode;
  return { accountCode: isNumber ? PHONE_NUMBER : EMAIL, ...splitNumber(text, country) };
};

/**
 * Initial values from the route parameters, or from the last sign-in on this device. From the latter, a sign-up takes only the
 * country and the kind of account, as the new account has another address or number.
 */
export const readInitialEntry = (params: SignParams, type: SignType): InitialEntry => {
  const previous = accountInfo.read();
  const country =
    toCountry(params.countryInfo) ??
    toCountry(previous.countryInfo) ??
    findCountry(ipAvailableData.read()?.location?.country_code) ??
    findCountry(Constants.region) ??
    findCountry('US')!;
  if (params.account) return entryFromParams(params.account, params.accountCode, country);

  const selectedCode =
    params.accountCode ?? (lastSignInMethod() === SignInSignUpItemType.phone ? PHONE_NUMBER : EMAIL);
  const accountType = selectedCode === PHONE_NUMBER ? 'phone_number' : 'email';
  const previousAccount =
    previous.previousAccounts?.find(({ account_type }) => account_type === accountType)?.account ?? '';
  return {
    accountCode: selectedCode,
    ...splitNumber(type === SignType.signIn ? withPlus(previousAccount) : '', country),
  };
};
