import { catchError, defer, from, type Observable, throwError } from 'rxjs';
import { sentryOnlineLogger } from '@/network/report/crashReport';
import { authenticateWithPasskey } from './authenticateWithPasskey';
import { markPasskeyError } from './markPasskeyError';

const toJson = (options: unknown) => {
  try {
    return JSON.stringify(options);
  } catch (error) {
    throw `PasskeyParams parse error: ${String(error)}`;
  }
};

/**
 * Authenticates with an existing passkey, and emits the encoded credential for the server. `options` are WebAuthn options. Only for
 * the page `PasskeyBindingGuide`, which usually adds a passkey: its errors are logged separately. Other pages call
 * `authenticateWithPasskey`.
 */
export const authenticate = (options: unknown): Observable<string> =>
  defer(() => {
    // Outside `catchError`, as invalid options aren't an error of the passkey.
    const json = toJson(options);
    // The second argument names the page in error reports.
    return from(authenticateWithPasskey(json, 'PasskeyBindingGuide')).pipe(
      catchError((error: unknown) => {
        sentryOnlineLogger.error('Passkey authenticate error in BindingGuidePage', { error });
        return throwError(() => markPasskeyError(error));
      }),
    );
  });
