import { defer, type Observable } from 'rxjs';

/**
 * Signs a request for "X-Signature": it comes from this app, untouched. The secret is a setting of the build; one without
 * it signs nothing, and the servers decide what they take unsigned.
 */
export const calcEnvSign = (text: string): Observable<string> =>
  defer(async () => {
    const secret = process.env.EXPO_PUBLIC_ENVIRONMENT_SECRET;
    if (!secret) return '';
    const { hmac } = await import('@/network/crypto/hmac');
    return hmac(text, secret);
  });
