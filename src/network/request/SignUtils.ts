import type { Observable } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

interface SignRequest {
  /** The whole address that is signed. */
  url: string;
  /** The method's name. */
  payload: string;
  /** The JSON text that is sent. */
  body: string;
  calcEnvSign: (text: string) => Observable<string>;
}

export const SignUtils = {
  /** The environment's signature of a request: method, path, query and body. */
  signRequest: ({ url, payload, body, calcEnvSign }: SignRequest): Observable<string> => {
    const { pathname, search } = new URL(url);
    return calcEnvSign(payload + pathname + search.slice(1) + body);
  },
};

/** Nothing where a build can't sign. */
export const signatureHeader = (sign: string): Record<string, string> =>
  sign ? { 'X-Signature': sign } : {};

/** The address as it is signed for the environment: whole, with each parameter encoded ahead of the address's own encoding. */
const signingUrl = (url: string, params: Record<string, unknown>): string => {
  const isWhole = /^https?:/i.test(url);
  const address = new URL(isWhole ? url : getTradeDependencyInstance().getRunTimeHost().origin + url);
  for (const [name, value] of Object.entries(params))
    if (value !== undefined && value !== null)
      address.searchParams.set(name, encodeURIComponent(String(value)));
  return address.href;
};

/** What the header "X-Signature" says of a request. */
export const envSignatureOf = (
  method: string,
  url: string,
  params: Record<string, unknown>,
  body: string,
): Observable<string> =>
  SignUtils.signRequest({
    url: signingUrl(url, params),
    payload: method,
    body,
    calcEnvSign: getTradeDependencyInstance().calcEnvSign,
  });
