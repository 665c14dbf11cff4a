import { isAddressOf } from '../isAddressOf';
import { haveTgAuthResult } from './haveTgAuthResult';

/** The sign-in's result, if the address is where it has to land: any other page could have made it up. */
export const readTelegramResult = (address: string, returnsTo: string) =>
  (isAddressOf(address, returnsTo) && haveTgAuthResult(address)) || undefined;
