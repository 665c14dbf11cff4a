import { isRecord } from '@/network/values';

/** Copies the error and sets `passkeyError`, by which callers recognise errors of passkeys. */
export const markPasskeyError = (error: unknown) => {
  // The spread below doesn't copy these properties of Error objects.
  const { name, message } = error instanceof Error ? error : {};
  return {
    ...(name && { name }),
    ...(message && { message }),
    ...(isRecord(error) ? error : { message: String(error) }),
    passkeyError: true,
  };
};
