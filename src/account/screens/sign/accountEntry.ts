import { AccountType } from '@/account/client/AccountType';
import { AccountCode as AccountKind, isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import type { Country } from '@/account/regions/getCountryList';
import { toInternationalNumber } from '@/account/regions/phoneNumber';
import { toAsciiDigits } from '@/component/form/number/toAsciiDigits';

/** An email address or phone number in the format of the account service. */
export interface AccountEntry {
  /** Phone numbers include the area code, such as "+43664123456". */
  account: string;
  /** Whether it is an email address or a phone number. */
  accountKind: AccountKind;
  /** The same, as named in requests. */
  accountType: AccountType;
  country: Country;
}

/**
 * Parses what the user entered. Undefined if invalid. Password managers may fill in an email address instead of a phone number,
 * or a number with area code: the content decides, not the selected type.
 */
export const readAccountEntry = (
  text: string,
  accountKind: AccountKind,
  country: Country,
): AccountEntry | undefined => {
  const plainText = toAsciiDigits(text.trim());
  if (isEmail(plainText))
    return { account: plainText, accountKind: AccountKind.EMAIL, accountType: AccountType.email, country };
  const { number, hasAreaCode, country: numberCountry } = toInternationalNumber(text, country);
  // With an area code, `toInternationalNumber` has checked the number already.
  if (!hasAreaCode && (accountKind === AccountKind.EMAIL || !isPhoneNumber(plainText))) return undefined;
  return {
    account: number,
    accountKind: AccountKind.PHONE_NUMBER,
    accountType: AccountType.phoneNumber,
    country: numberCountry,
  };
};

export const isPhoneEntry = ({ accountKind }: AccountEntry) => accountKind === AccountKind.PHONE_NUMBER;

/** Such as "+81". Empty for email addresses. */
export const areaCodeOf = (entry: AccountEntry) =>
  isPhoneEntry(entry) ? `+${entry.country.phoneAreaCode}` : '';

/** The address to which verification codes are sent, as parameters of the code page. */
export const codeDestinationOf = (entry: AccountEntry) => {
  const isPhone = isPhoneEntry(entry);
  return {
    phone: isPhone ? entry.account : undefined,
    email: isPhone ? undefined : entry.account,
    areaCode: areaCodeOf(entry),
  };
};
