import { defer, type Observable } from 'rxjs';

/**
 * Signature for the header "X-Signature", which shows that a request comes from this app unchanged. Empty if the build has no
 * secret.
 */
export const calcEnvSign = (text: string): Observable<string> =>
  defer(async () => {
    const secret = process.env.EXPO_PUBLIC_ENVIRONMENT_SECRET;
    if (!secret) return '';
    const { hmac } = await import('@/network/crypto/hmac');
    return hmac(text, secret);
  });
