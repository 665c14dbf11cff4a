import type { PlainMessageId } from '@/base/texts/translate';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { withTimeout } from '@/network/withTimeout';

/** What the user can do to resolve an error. */
export type RecoveryAction = 'verify' | 'topUp' | 'addEmail';

export interface Refusal {
  text: PlainMessageId;
  action?: RecoveryAction;
}

/** Functions that show an error message together with the action. */
export type RecoveryActions = Readonly<Record<RecoveryAction, (message: string, error: unknown) => void>>;

interface RefusalTable {
  refusals: Readonly<Record<string, Refusal>>;
  recoveryActions?: RecoveryActions;
}

// The table of errors, `change/refusals`, is loaded with the first error.

let load: (() => Promise<RefusalTable>) | undefined;
let refusalTable: RefusalTable | undefined;

/** Called once at start. */
export const registerRefusals = (source: () => Promise<RefusalTable>) => {
  load = source;
  refusalTable = undefined;
};

/** Milliseconds to wait for the table. After that, the message of the service is shown. */
const waitLimit = 3000;

/** Loads the table. Undefined if it has already loaded. */
export const loadRefusalTexts = (): Promise<void> | undefined =>
  refusalTable || !load
    ? undefined
    : withTimeout(
        load().then((loaded) => {
          refusalTable = loaded;
        }),
        waitLimit,
      ).catch(() => undefined);

export const refusalOf = (error: unknown): Refusal | undefined => {
  const code = errorCodeOf(error);
  return refusalTable && Object.hasOwn(refusalTable.refusals, code) ? refusalTable.refusals[code] : undefined;
};

/** Returns a function that shows the error with its action. Undefined if there is none. */
export const recoveryActionOf = (error: unknown): ((message: string) => void) | undefined => {
  const recoveryAction = refusalOf(error)?.action;
  const showError = recoveryAction && refusalTable?.recoveryActions?.[recoveryAction];
  return showError && ((message) => showError(message, error));
};
