import { AccountType } from '@/account/client/AccountType';
import { AccountCode, isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import type { Country } from '@/account/regions/getCountryList';
import { wholePhoneNumber } from '@/account/regions/phoneNumber';
import { plainDigits } from '@/component/form/number/plainDigits';

/** An address as the account service knows it. */
export interface AccountEntry {
  account: string;
  accountCode: AccountCode;
  accountType: AccountType;
  country: Country;
}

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
  if (isEmail(typed))
    return { account: typed, accountCode: AccountCode.EMAIL, accountType: AccountType.email, country };
  const { number, isWhole, country: itsCountry } = wholePhoneNumber(text, country);
  if (!isWhole && (accountCode === AccountCode.EMAIL || !isPhoneNumber(typed))) return undefined;
  return {
    account: number,
    accountCode: AccountCode.PHONE_NUMBER,
    accountType: AccountType.phoneNumber,
    country: itsCountry,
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
