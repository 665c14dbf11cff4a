import { AccountType } from '@/account/client/AccountType';
import { AccountCode, isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import type { Country } from '@/account/regions/getCountryList';
import { toInternationalNumber } from '@/account/regions/phoneNumber';
import { toAsciiDigits } from '@/component/form/number/toAsciiDigits';

/** An email address or phone number in the format of the account service. */
export interface AccountEntry {
  /** Phone numbers include the area code, such as "+43664123456". */
  account: string;
  /** Both say whether it is an email address or a phone number: the first for forms, the second for requests. */
  accountCode: AccountCode;
  accountType: AccountType;
  country: Country;
}

/**
 * Parses what the user entered. Undefined if invalid. Password managers may fill in an email address instead of a phone number,
 * or a number with area code: the content decides, not the selected type.
 */
export const readAccountEntry = (
  text: string,
  accountCode: AccountCode,
  country: Country,
): AccountEntry | undefined => {
  const plainText = toAsciiDigits(text.trim());
  if (isEmail(plainText))
    return { account: plainText, accountCode: AccountCode.EMAIL, accountType: AccountType.email, country };
  const { number, hasAreaCode, country: numberCountry } = toInternationalNumber(text, country);
  // With an area code, `toInternationalNumber` has checked the number already.
  if (!hasAreaCode && (accountCode === AccountCode.EMAIL || !isPhoneNumber(plainText))) return undefined;
  return {
    account: number,
    accountCode: AccountCode.PHONE_NUMBER,
    accountType: AccountType.phoneNumber,
    country: numberCountry,
  };
};

/** Such as "+81". Empty for email addresses. */
export const areaCodeOf = ({ accountCode, country }: AccountEntry) =>
  accountCode === AccountCode.PHONE_NUMBER ? `+${country.phoneAreaCode}` : '';

/** The address to which verification codes are sent, as parameters of the code page. */
export const codeDestinationOf = (entry: AccountEntry) => {
  const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
  return {
    phone: isPhone ? entry.account : undefined,
    email: isPhone ? undefined : entry.account,
    areaCode: areaCodeOf(entry),
  };
};
