import type { Observable } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

interface SignRequest {
  /** Full URL. */
  url: string;
  /** Name of the HTTP method. */
  method: string;
  /** JSON body. */
  body: string;
  /** Signs a text with the secret of this build, which shows the server that the request comes from the app unchanged. */
  calcEnvSign: (text: string) => Observable<string>;
}

export const SignUtils = {
  /** Signs a request. Requests to the account service call this directly, all others through `envSignatureOf`. */
  signRequest: ({ url, method, body, calcEnvSign }: SignRequest): Observable<string> => {
    const { pathname, search } = new URL(url);
    return calcEnvSign(method + pathname + search.slice(1) + body);
  },
};

/** The header for a signature. Empty if the build has no secret, so that there is no signature. */
export const signatureHeader = (sign: string): Record<string, string> =>
  sign ? { 'X-Signature': sign } : {};

/** Returns the URL for the signature. Its parameters are encoded twice, as the server expects. */
const signingUrl = (url: string, params: Record<string, unknown>): string => {
  const isWhole = /^https?:/i.test(url);
  const address = new URL(isWhole ? url : getTradeDependencyInstance().getRunTimeHost().origin + url);
  for (const [name, value] of Object.entries(params))
    if (value !== undefined && value !== null)
      address.searchParams.set(name, encodeURIComponent(String(value)));
  return address.href;
};

/** Returns the value of the "X-Signature" header. */
export const envSignatureOf = (
  method: string,
  url: string,
  params: Record<string, unknown>,
  body: string,
): Observable<string> =>
  SignUtils.signRequest({
    url: signingUrl(url, params),
    method,
    body,
    calcEnvSign: getTradeDependencyInstance().calcEnvSign,
  });
