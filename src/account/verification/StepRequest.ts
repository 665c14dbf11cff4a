import { isRecord } from '@/network/values';
import { BiometricType } from './vocabulary/BiometricType';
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

const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;

const accountsOf = (value: unknown): StepAccount[] | undefined =>
  Array.isArray(value)
    ? value.filter(isRecord).map(({ account_type, account_value }) => ({
        account_type: textOf(account_type) ?? '',
        account_value: textOf(account_value) ?? '',
      }))
    : undefined;

const keysOf = (value: unknown): StepData['has_biometric_keys'] =>
  isRecord(value)
    ? Object.fromEntries(Object.keys(BiometricType).map((type) => [type, value[type] === true]))
    : undefined;

export const readStepData = (data: unknown): StepData => {
  if (!isRecord(data)) return {};
  return {
    ...data,
    nonce: textOf(data.nonce),
    has_biometric_keys: keysOf(data.has_biometric_keys),
    biometric_txn_id: textOf(data.biometric_txn_id),
    user_id: textOf(data.user_id),
    type: textOf(data.type),
    params: textOf(data.params),
    token: textOf(data.token),
    accounts: accountsOf(data.accounts),
  };
};
