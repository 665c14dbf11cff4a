import { accountTypeOf } from '@/account/client/AccountType';
import { dataOf, defineRecord, flag, id, list, optionalPart, texts } from '@/network/answer/fields';
import type { BiometricType } from './vocabulary/BiometricType';
import type { VerifyCodeAction } from './vocabulary/VerifyCodeAction';
import type { VerifyType } from './vocabulary/VerifyType';

/** An account to which codes of a transaction go, as the server shows it. */
export interface StepAccount {
  account_type: string;
  account_value: string;
}

/** What the server says of a step. */
export interface StepData extends Record<string, unknown> {
  /** To be signed with a key of the phone. */
  nonce?: string;
  has_biometric_keys?: { [Type in BiometricType]?: boolean };
  biometric_txn_id?: string;
  user_id?: string;
  /** The kind of the on-chain wallet's operation. */
  type?: string;
  /** Options for a passkey, as JSON. */
  params?: string;
  /** Lets a guest have codes sent. */
  token?: string;
  accounts?: StepAccount[];
}

/** The transaction that a step belongs to, for pages that talk to the servers themselves. */
export interface StepTransaction {
  txn_id: string;
  usage: VerifyCodeAction;
  biz_params?: unknown;
  device_info?: unknown;
}

/** The user's proof: entered codes with their ids, a signature, or the result of a passkey. */
export type StepAnswer = Record<string, unknown>;

/** One step of a verification, handed to the screen that gets the user's proof. */
export interface StepRequest {
  verifyTypes: VerifyType[];
  paramData: StepData;
  /** Why the server refused the answer before; nothing on the first try. */
  verify_failed?: unknown;
  /** Goes on with the answer. Only the first one counts. */
  verify: (answer: StepAnswer) => void;
  /** The user gives up: ends the whole session. */
  cancel: () => void;
  /** For the steps of a transaction. */
  transaction?: StepTransaction;
}

const readTold = defineRecord({ account_type: id(), account_value: id() });
const readAccount = (answer: unknown) => {
  const { account_type, account_value } = readTold(answer);
  return { account_type: accountTypeOf(account_type, account_value), account_value };
};
/** Which kinds of keys the account knows of this phone. The servers write their names as the app does. */
export const readPhoneKeys = defineRecord({
  FaceId: flag('FaceId'),
  TouchId: flag('TouchId'),
  Passcode: flag('Passcode'),
});

const readKnown = defineRecord({
  ...texts('nonce', 'biometric_txn_id', 'user_id', 'type', 'params', 'token'),
  has_biometric_keys: optionalPart(readPhoneKeys),
  accounts: list(readAccount),
});

export const readStepData = (data: unknown): StepData => ({ ...dataOf(data), ...readKnown(data) });
