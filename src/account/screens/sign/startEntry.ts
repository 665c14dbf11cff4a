import { AccountCode, isPhoneNumber } from '@/account/errors/inputChecks';
import { type Country, findCountry } from '@/account/regions/getCountryList';
import { wholePhoneNumber } from '@/account/regions/phoneNumber';
import { accountInfo } from '@/account/state/accountInfo';
import { ipAvailableData } from '@/base/ip/ipLocation';
import { named } from '@/network/named';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import type { SignParams } from './routes';

/** The ways into an account. They lie on phones by these names. */
export const SignInSignUpItemType = named(
  'phone',
  'email',
  'apple',
  'facebook',
  'google',
  'line',
  'telegram',
);
export type SignInSignUpItemType = keyof typeof SignInSignUpItemType;

/** What an address is typed for. */
export const SignType = named('signIn', 'signUp');
export type SignType = keyof typeof SignType;

/** What a form for an address begins with. */
export interface StartEntry {
  accountCode: AccountCode;
  text: string;
  country: Country;
}

const { EMAIL, PHONE_NUMBER } = AccountCode;

/** The parameters of a page can come out of an address, as texts. */
const countryIn = (value: unknown) => (isRecord(value) ? findCountry(value.code) : undefined);

export const lastWay = () => StorageUtils.getString('KEY_LAST_LOGIN_WAY');

/** A whole phone number stands behind the area code that it begins with. Some countries share one: then the likely one. */
const splitNumber = (account: string, likely: Country) => {
  const { number, isWhole, country } = wholePhoneNumber(account, likely);
  const code = `+${country.phoneAreaCode}`;
  return isWhole && number.startsWith(code)
    ? { text: number.slice(code.length), country }
    : { text: account, country: likely };
};

/** An account is known by its whole number, which not everybody writes with a "+". */
const withPlus = (account: string) =>
  isPhoneNumber(account) && !/^(\+|00)/.test(account) ? `+${account}` : account;

/** The address that was handed over, or else the one that was last used on this phone. */
export const readStartEntry = (params: SignParams, type: SignType): StartEntry => {
  const previous = accountInfo.read();
  const country =
    countryIn(params.countryInfo) ??
    countryIn(previous.countryInfo) ??
    findCountry(ipAvailableData.read()?.location?.country_code) ??
    findCountry(Constants.region) ??
    findCountry('US')!;
  if (params.account) {
    // What comes with its kind is what the user has typed.
    const account = params.accountCode ? params.account : withPlus(params.account);
    const isNumber = params.accountCode === PHONE_NUMBER || wholePhoneNumber(account, country).isWhole;
    return { accountCode: isNumber ? PHONE_NUMBER : EMAIL, ...splitNumber(account, country) };
  }

  const wanted = params.accountCode ?? (lastWay() === SignInSignUpItemType.phone ? PHONE_NUMBER : EMAIL);
  const kind = wanted === PHONE_NUMBER ? 'phone_number' : 'email';
  const known = previous.previousAccounts?.find(({ account_type }) => account_type === kind)?.account ?? '';
  return { accountCode: wanted, ...splitNumber(type === SignType.signIn ? withPlus(known) : '', country) };
};
