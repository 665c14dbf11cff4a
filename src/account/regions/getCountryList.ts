import { stringEnum } from '@/network/stringEnum';
import { countryTable } from './countryTable';

/** Where a country list is used. */
export const ModuleScene = stringEnum('all', 'account', 'compliance');
export type ModuleScene = keyof typeof ModuleScene;

export interface Country extends Record<string, unknown> {
  code: string;
  codeAlpha3: string;
  /** Digits without the plus sign. */
  phoneAreaCode: string;
  /** English name. */
  name: string;
  /** Name in simplified Chinese. */
  cname: string;
  /** Name in traditional Chinese. */
  twName: string;
}

let countries: Country[] | undefined;

/** Countries sorted by English name. `_scene` has no effect; some forms exclude Russia. */
export const getCountryList = (_scene: ModuleScene, canUseRus = true): Country[] => {
  countries ??= countryTable.map(([code, codeAlpha3, phoneAreaCode, name, cname, twName]) => ({
    code,
    codeAlpha3,
    phoneAreaCode,
    name,
    cname,
    twName,
  }));
  return canUseRus ? countries : countries.filter(({ code }) => code !== 'RU');
};

export const findCountry = (code: unknown) =>
  getCountryList(ModuleScene.all).find((country) => country.code === code);
