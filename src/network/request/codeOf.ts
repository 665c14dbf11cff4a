import { isRecord } from '@/network/values';

/** By which a service names a refusal: "40300931", whether it was sent as a text or as a number. Empty where there is none. */
export const codeOf = (error: unknown): string =>
  isRecord(error) && (error.code ?? '') !== '' ? String(error.code) : '';
