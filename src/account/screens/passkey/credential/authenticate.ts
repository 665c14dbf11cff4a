import { catchError, defer, type Observable, throwError } from 'rxjs';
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
 * Authenticates with an existing passkey, only for the page `PasskeyBindingGuide`: others call `authenticateWithPasskey`.
 * `options` are WebAuthn options. Emits the encoded credential for the server.
 */
export const authenticate = (options: unknown): Observable<string> =>
  defer(() => {
    const json = toJson(options);
    // The second argument names the page in error reports.
    return defer(() => authenticateWithPasskey(json, 'PasskeyBindingGuide')).pipe(
      catchError((error: unknown) => {
        sentryOnlineLogger.error('Passkey authenticate error in BindingGuidePage', { error });
        return throwError(() => markPasskeyError(error));
      }),
    );
  });
