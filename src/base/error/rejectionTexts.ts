import type { PlainMessageId } from '@/base/texts/translate';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { withTimeout } from '@/network/withTimeout';

/** What the user can do to resolve an error. */
export type RecoveryAction = 'verify' | 'topUp' | 'addEmail';

export interface Rejection {
  text: PlainMessageId;
  action?: RecoveryAction;
}

/** Functions that show an error message together with the action. */
export type RecoveryActions = Readonly<Record<RecoveryAction, (message: string, error: unknown) => void>>;

interface RejectionTable {
  rejections: Readonly<Record<string, Rejection>>;
  recoveryActions?: RecoveryActions;
}

// The table of errors, `change/rejections`, is loaded with the first error.

let load: (() => Promise<RejectionTable>) | undefined;
let rejectionTable: RejectionTable | undefined;

/** Called once at start. */
export const registerRejections = (source: () => Promise<RejectionTable>) => {
  load = source;
  rejectionTable = undefined;
};

/** Milliseconds to wait for the table. After that, the message of the service is shown. */
const waitLimit = 3000;

/** Loads the table. Undefined if it has already loaded. */
export const loadRejectionTexts = (): Promise<void> | undefined =>
  rejectionTable || !load
    ? undefined
    : withTimeout(
        load().then((loaded) => {
          rejectionTable = loaded;
        }),
        waitLimit,
      ).catch(() => undefined);

/** Text and action for an error. Undefined if the table lacks its code, and until the table has loaded. */
export const rejectionOf = (error: unknown): Rejection | undefined => {
  const code = errorCodeOf(error);
  return rejectionTable && Object.hasOwn(rejectionTable.rejections, code)
    ? rejectionTable.rejections[code]
    : undefined;
};

/** Returns a function that shows the error with its action. Undefined if there is none. */
export const recoveryActionOf = (error: unknown): ((message: string) => void) | undefined => {
  const recoveryAction = rejectionOf(error)?.action;
  const showError = recoveryAction && rejectionTable?.recoveryActions?.[recoveryAction];
  return showError && ((message) => showError(message, error));
};
