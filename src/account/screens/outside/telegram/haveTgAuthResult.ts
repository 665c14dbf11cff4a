import { isAddressOf } from '@/account/views/isAddressOf';
import { isRecord } from '@/network/values';

const result = /[#?&]tgAuthResult=([\w\-=]*)$/;

/** The result of Telegram's sign-in that an address ends with, or false. */
export const haveTgAuthResult = (address: unknown): Record<string, unknown> | false => {
  const [, value = ''] = result.exec(String(address)) ?? [];
  const plain = value.replaceAll('-', '+').replaceAll('_', '/');
  const isOpen = plain.length % 4 > 1;
  try {
    const bytes = atob(isOpen ? plain.padEnd(Math.ceil(plain.length / 4) * 4, '=') : plain);
    const text = new TextDecoder().decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)));
    const parsed: unknown = JSON.parse(text);
    return isRecord(parsed) && parsed;
  } catch {
    return false;
  }
};

/** The sign-in's result, if the address is where it has to land: any other page could have made it up. */
export const readTelegramResult = (address: string, returnsTo: string) =>
  (isAddressOf(address, returnsTo) && haveTgAuthResult(address)) || undefined;
