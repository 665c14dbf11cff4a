/*
 * Obtains Google's tokens in two steps: the sign-in page returns a redirect address with a
 * one-time code, and a form-encoded POST exchanges that code for the tokens. Closing the page and
 * denying access both end in undefined before any token request.
 */
import type { ProviderCredential } from '@/account/screens/external/ProviderCredential';
import { openAuthPage } from '@/account/views/openAuthPage';
import { $st } from '@/base/texts/translate';
import { isRecord } from '@/network/values';
import { httpClient } from '@/platform/connection/httpClient';
import { randomId } from '@/platform/proof/randomId';
import { getGoogleAuthData } from './getGoogleAuthData';
import { readAuthorisationCode } from './readAuthorisationCode';

const providerName = 'google';

/** Signs the user in at Google. Undefined if the user cancels. Throws a translated text if Google's response has no id token. */
export const requestGoogleCredential = async (): Promise<ProviderCredential | undefined> => {
  const { requestTokenURL, clientId, client_secret, grant_type, ...google } = getGoogleAuthData();
  // The same address is used for the sign-in page, the check of the redirect and the exchange,
  // because OAuth requires the exchange to repeat it exactly.
  const redirect_uri = google.getRedirectUri(providerName);
  const state = randomId();
  const address = await openAuthPage(google.getAuthURL(providerName, state), redirect_uri);
  const code = address && readAuthorisationCode(address, redirect_uri, state);
  if (!code) return undefined;

  const { data } = await httpClient.request({
    method: 'POST',
    url: requestTokenURL,
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    data: new URLSearchParams({
      code,
      client_id: clientId,
      client_secret,
      grant_type,
      redirect_uri,
    }).toString(),
  });
  // Only the id token is required. `access_token` is passed on unchecked and may be undefined.
  if (!isRecord(data) || typeof data.id_token !== 'string') throw $st('third_sign_failed');
  return { id_token: data.id_token, access_token: data.access_token };
};
