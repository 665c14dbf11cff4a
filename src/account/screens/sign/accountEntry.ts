import { AccountType } from '../../client/AccountType';
import { AccountCode, isEmail, isPhoneNumber } from '../../errors/inputChecks';
import { plainDigits } from '@/component/form/plainDigits';
import { type Country, getCountryList, ModuleScene } from '../../regions/getCountryList';

/** An address as the account service knows it. */
export interface AccountEntry {
  account: string;
  accountCode: AccountCode;
  accountType: AccountType;
  country: Country;
}

/** Where a number keeps its first 0 when it is called from abroad. */
const keepsZero = new Set(['IT', 'SM', 'VA', 'BJ', 'CG', 'CI']);

const digitsOf = (text: string) => text.replace(/\D/g, '');

/** The country of a whole number, which stays the chosen one where several share an area code. */
const countryOf = (digits: string, chosen: Country): Country => {
  if (digits.startsWith(chosen.phoneAreaCode)) return chosen;
  const matching = getCountryList(ModuleScene.all).filter(({ phoneAreaCode }) =>
    digits.startsWith(phoneAreaCode),
  );
  const longest = Math.max(...matching.map(({ phoneAreaCode }) => phoneAreaCode.length));
  return matching.find(({ phoneAreaCode }) => phoneAreaCode.length === longest) ?? chosen;
};

/**
 * The address that a user means; nothing when it can't be one. A password manager may fill in an e-mail address where a
 * number is asked for, or a number with its area code: what is unmistakable counts as what it is.
 */
export const readAccountEntry = (
  text: string,
  accountCode: AccountCode,
  country: Country,
): AccountEntry | undefined => {
  const typed = plainDigits(text.trim());
  const isWhole = /^(\+|00)/.test(typed) && isPhoneNumber(typed);
  if (isEmail(typed))
    return { account: typed, accountCode: AccountCode.EMAIL, accountType: AccountType.email, country };
  if (!isWhole && (accountCode === AccountCode.EMAIL || !isPhoneNumber(typed))) return undefined;

  const digits = digitsOf(typed);
  const own = country.code && keepsZero.has(country.code) ? digits : digits.replace(/^0/, '');
  const whole = isWhole ? digits.replace(/^00/, '') : country.phoneAreaCode + own;
  return {
    account: `+${whole}`,
    accountCode: AccountCode.PHONE_NUMBER,
    accountType: AccountType.phoneNumber,
    country: isWhole ? countryOf(whole, country) : country,
  };
};

/** "+81" for a phone number, and nothing for an e-mail address. */
export const areaCodeOf = ({ accountCode, country }: AccountEntry) =>
  accountCode === AccountCode.PHONE_NUMBER ? `+${country.phoneAreaCode}` : '';

/** Where codes go, as the page for codes is told. */
export const codePlaceOf = (entry: AccountEntry) => {
  const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
  return {
    phone: isPhone ? entry.account : undefined,
    email: isPhone ? undefined : entry.account,
    areaCode: areaCodeOf(entry),
  };
};
