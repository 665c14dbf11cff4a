import { type Country, getCountryList, ModuleScene } from '@/account/regions/getCountryList';

/** Country of an address. Addresses from the identity verification have three-letter codes. */
export const countryOf = (region: string): Country | undefined =>
  getCountryList(ModuleScene.all).find(({ code, codeAlpha3 }) => region === code || region === codeAlpha3);
