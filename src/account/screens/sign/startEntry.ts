import { ipAvailableData } from '@/base/ip/ipLocation';
import { named } from '@/network/named';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/constants';
import { AccountCode } from '@/account/errors/inputChecks';
import { type Country, findCountry, getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { accountInfo } from '@/account/state/accountInfo';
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

const longestFirst = (a: Country, b: Country) => b.phoneAreaCode.length - a.phoneAreaCode.length;

/** A whole phone number stands behind the area code that it begins with. Some countries share one: then the likely one. */
const splitNumber = (account: string, likely: Country) => {
  const hasCode = ({ phoneAreaCode }: Country) => account.startsWith(`+${phoneAreaCode}`);
  const country = hasCode(likely)
    ? likely
    : getCountryList(ModuleScene.account).filter(hasCode).toSorted(longestFirst)[0];
  return country
    ? { text: account.slice(country.phoneAreaCode.length + 1), country }
    : { text: account, country: likely };
};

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
    const likely = /^\+\d+$/.test(params.account) ? PHONE_NUMBER : EMAIL;
    const accountCode = params.accountCode ?? likely;
    return {
      accountCode: accountCode === PHONE_NUMBER ? PHONE_NUMBER : EMAIL,
      ...splitNumber(params.account, country),
    };
  }

  const wanted = params.accountCode ?? (lastWay() === SignInSignUpItemType.phone ? PHONE_NUMBER : EMAIL);
  const kind = wanted === PHONE_NUMBER ? 'phone_number' : 'email';
  const known = previous.previousAccounts?.find(({ account_type }) => account_type === kind)?.account ?? '';
  return { accountCode: wanted, ...splitNumber(type === SignType.signIn ? known : '', country) };
};
