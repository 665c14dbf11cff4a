import { isAddressOf } from '@/account/views/isAddressOf';
import { $st } from '@/base/texts/translate';

/**
 * The code that Google sends back; nothing when the user would not sign in. A redirect that does not belong to this
 * attempt is refused: somebody else may have made it, to sign the user in to an account of theirs.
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
