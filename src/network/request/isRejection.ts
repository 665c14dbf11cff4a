import { isRecord } from '@/network/values';
import type { ErrorRecord } from './ErrorRecord';

/** Whether a server has rejected a request. False if the response was lost, or the error comes from the app. */
export const isRejection = (error: unknown): error is Partial<ErrorRecord> =>
  isRecord(error) && !(error instanceof Error) && error.isUnknown !== true;
