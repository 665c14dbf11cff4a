import { isRecord } from '@/network/values';

const codes = new Set([
  '-4209',
  '-4210',
  '-5203',
  '-109903',
  '-4212',
  '-102000',
  '-100501',
  '-100508',
  '-100511',
  '-101012',
  '-101033',
  '-100011',
  '-101601',
]);

/** Whether the user may answer a refused step again. */
export const isRetryableFailure = (code: unknown): boolean => codes.has(String(code));

/** The server got the request, or may have, and has not answered in time. */
export const isOverdue = (error: unknown): boolean =>
  isRecord(error) && (error.code === -99998 || error.code === 'ECONNABORTED');

const turnedAway = new Set<unknown>([-99999, 403, 429]);
/** Stopped at the door, before the service could look at what was answered: it can be answered again. */
export const isTurnedAway = (error: unknown): error is { code: number; message: string } =>
  isRecord(error) && turnedAway.has(error.code);

/** The request or its answer was lost on the way: nobody has refused anything. */
export const isLostRequest = (error: unknown): error is { code: number; message: string } =>
  isRecord(error) && (error.isUnknown === true || error.code === -99900 || error.code === -99998);
