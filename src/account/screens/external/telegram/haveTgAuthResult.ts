import { isAddressOf } from '@/account/views/isAddressOf';
import { isRecord } from '@/network/values';

const resultPattern = /[#?&]tgAuthResult=([\w\-=]*)$/;

/** Despite its name, returns the result itself: that of Telegram's sign-in, from the end of the address. False if there is none. */
export const haveTgAuthResult = (address: unknown): Record<string, unknown> | false => {
  // Without a result, `JSON.parse` fails for the empty text.
  const [, value = ''] = resultPattern.exec(String(address)) ?? [];
  const base64 = value.replaceAll('-', '+').replaceAll('_', '/');
  // No Base64 text has a remainder of 1: `atob` rejects it.
  const needsPadding = base64.length % 4 > 1;
  try {
    const bytes = atob(needsPadding ? base64.padEnd(Math.ceil(base64.length / 4) * 4, '=') : base64);
    const text = new TextDecoder().decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)));
    const parsed: unknown = JSON.parse(text);
    return isRecord(parsed) && parsed;
  } catch {
    return false;
  }
};

/** Reads the result only on the expected page, as any other page could have forged it. */
export const readTelegramResult = (address: string, redirectUrl: string) =>
  (isAddressOf(address, redirectUrl) && haveTgAuthResult(address)) || undefined;
