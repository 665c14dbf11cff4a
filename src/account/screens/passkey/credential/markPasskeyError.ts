import { isRecord } from '@/network/values';

/** The platform's error, marked for those who tell failures of passkeys from others. */
export const markPasskeyError = (error: unknown) => {
  // Those of an error object do not travel with a copy.
  const { name, message } = error instanceof Error ? error : {};
  return {
    ...(name && { name }),
    ...(message && { message }),
    ...(isRecord(error) ? error : { message: String(error) }),
    passkeyError: true,
  };
};
