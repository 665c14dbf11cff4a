import { isRecord } from '@/network/values';

/** Error code as a text, such as "40300931". Servers send texts or numbers. Empty if there is none. */
export const errorCodeOf = (error: unknown): string =>
  isRecord(error) && (error.code ?? '') !== '' ? String(error.code) : '';
