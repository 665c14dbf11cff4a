import { type Country, getCountryList, ModuleScene } from '@/account/regions/getCountryList';

/** The country of an address. One that came from the identity check is written with three letters. */
export const countryOf = (region: string): Country | undefined =>
  getCountryList(ModuleScene.all).find(({ code, codeAlpha3 }) => region === code || region === codeAlpha3);
