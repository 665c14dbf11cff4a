import type { Translate } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

/** Errors of the native module have their name in the field `error`. */
const fieldsOf = (error: unknown) => {
  const { error: name, message } = isRecord(error) ? error : {};
  return { name: typeof name === 'string' ? name : '', message: typeof message === 'string' ? message : '' };
};

const androidCancellationError = 'androidx.credentials.exceptions.domerrors.NotAllowedError';

export const isUserCancelled = (error: unknown): boolean => {
  const { name, message } = fieldsOf(error);
  return (
    name === 'UserCancelled' || name === 'User cancellation' || message.includes(androidCancellationError)
  );
};

/** Describes a passkey error for users. Empty if the user cancelled. Set `hasDetail` for signed-in users: it adds the reason. */
export const parsePasskeyError = (str: Translate, error: unknown, hasDetail = false): string => {
  if (!error) return 'Unknown error';
  if (typeof error === 'string') return error;
  if (isUserCancelled(error)) return '';
  if (!hasDetail) return str('passkey_verify_failed_without_sign_in');
  const { name } = fieldsOf(error);
  if (name === 'Blocked') return str('passkey_verify_failed_retry_too_many');
  if (name === 'NoCredentials') return str('passkey_credential_not_found');
  return name ? str('passkey_verify_failed') : 'Unknown error';
};
