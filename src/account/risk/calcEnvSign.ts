import { defer, type Observable } from 'rxjs';

/**
 * Signs a request (its method, path, query and body) for the header "X-Signature", which shows that it comes from this app
 * unchanged. Emits an empty text if the build has no secret.
 */
export const calcEnvSign = (text: string): Observable<string> =>
  defer(async () => {
    const secret = process.env.EXPO_PUBLIC_ENVIRONMENT_SECRET;
    if (!secret) return '';
    const { hmac } = await import('@/network/crypto/hmac');
    return hmac(text, secret);
  });
