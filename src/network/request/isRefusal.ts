import { isRecord } from '@/network/values';
import type { ErrorRecord } from './ErrorRecord';

/** Whether a service has answered, and said no. Otherwise the answer was lost, or the app itself has stopped. */
export const isRefusal = (error: unknown): error is Partial<ErrorRecord> =>
  isRecord(error) && !(error instanceof Error) && error.isUnknown !== true;
