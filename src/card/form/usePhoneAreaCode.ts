import { useMemo } from 'react';
import { type Country, getCountryList, ModuleScene } from '@/account/regions/getCountryList';

interface PhoneParts {
  /** "49" */
  areaCode?: string;
  /** "+49" */
  symbolAreaCode?: string;
  /** Country code with three letters, such as "DEU". */
  codeAlpha3?: string;
  remainingNumber: string;
}

/** Splits "+4915112345678" into area code and number. If several area codes match, the first country in the list is used. */
export const splitPhone = (phone: string, countries: readonly Country[]): PhoneParts => {
  const digits = phone.replace(/^\+/, '');
  const country = digits && countries.find(({ phoneAreaCode }) => digits.startsWith(phoneAreaCode));
  if (!country) return { remainingNumber: digits };
  const { phoneAreaCode: areaCode, codeAlpha3 } = country;
  return {
    areaCode,
    symbolAreaCode: `+${areaCode}`,
    codeAlpha3,
    remainingNumber: digits.slice(areaCode.length),
  };
};

export const usePhoneAreaCode = (phone = ''): PhoneParts =>
  useMemo(() => splitPhone(phone, getCountryList(ModuleScene.all)), [phone]);
