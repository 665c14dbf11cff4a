import { AccountService } from '@/account/client/AccountService';
import { customReport } from '@/network/report/crashReport';
import { isRecord } from '@/network/values';

interface PasskeyFailure {
  err: unknown;
  authType: 'authenticate' | 'register';
  /** The page on which the error occurred. */
  component: string;
  /** Options of the passkey request: `authRequest` to authenticate, `registerParams` to register. */
  authRequest?: unknown;
  registerParams?: unknown;
}

const name = 'PasskeyError';

const errorName = (err: unknown) =>
  isRecord(err) && typeof err.error === 'string' ? err.error.replaceAll(/\s/g, '_') : 'none';

/** Reports a passkey error, together with the account's passkeys. Never throws. */
export const passkeyTracker = ({ err, authRequest, component, authType, registerParams }: PasskeyFailure) => {
  const allowed = isRecord(authRequest) ? authRequest.allowCredentials : undefined;
  const request = {
    authRequest,
    registerParams,
    allowCredentials: Array.isArray(allowed) ? allowed : undefined,
  };
  const send = (tags: Record<string, string>, extras: Record<string, unknown>) => {
    try {
      customReport({
        name,
        err,
        tags: { pType: name, pAPIErr: errorName(err), pComponent: component, authType, ...tags },
        extras: { type: name, ...extras, ...request },
      });
    } catch {
      // A failed report must not hide the user's actual error.
    }
  };
  try {
    AccountService.getPasskeyList().subscribe({
      next: ({ list }) =>
        send(
          { pErrType: `${authType}Err`, pPasskeyListLen: String(list.length) },
          { component, passkeyList: list },
        ),
      error: (listError: unknown) => {
        const { name: errName, error, message } = isRecord(listError) ? listError : {};
        send({ pErrType: 'getPasskeyListErr' }, { listError, name: errName, error, message });
      },
    });
  } catch {
    // The list is only additional information for the report.
  }
};
