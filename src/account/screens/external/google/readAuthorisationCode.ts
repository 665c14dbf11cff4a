import { isAddressOf } from '@/account/views/isAddressOf';
import { $st } from '@/base/texts/translate';

/**
 * Reads the authorisation code from Google's redirect. Undefined if the user has cancelled. Throws a text for the user, also if
 * `state` doesn't match: an attacker could otherwise sign the user in to a different account.
 */
export const readAuthorisationCode = (
  address: string,
  redirectUri: string,
  state: string,
): string | undefined => {
  const { searchParams } = new URL(address);
  if (!isAddressOf(address, redirectUri) || !state || searchParams.get('state') !== state)
    throw $st('third_sign_refused');
  const error = searchParams.get('error');
  if (error === 'access_denied') return undefined;
  const code = searchParams.get('code');
  if (error || !code) throw $st('third_sign_failed');
  return code;
};
