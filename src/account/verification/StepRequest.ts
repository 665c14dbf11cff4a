import { accountTypeOf } from '@/account/client/AccountType';
import {
  defineRecord,
  flag,
  id,
  list,
  optionalNested,
  texts,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { BiometricType } from './vocabulary/BiometricType';
import type { VerifyCodeAction } from './vocabulary/VerifyCodeAction';
import type { VerifyType } from './vocabulary/VerifyType';

// Before a sensitive action, such as a sign-in or a withdrawal, users prove their identity in one or more steps: by codes, a
// passkey or biometrics. For each step, the `AccountSession` of the action passes a `StepRequest` to the UI, which opens a page for
// it. If the action is a request such as a withdrawal, the server keeps its verification as a "transaction".

/** Masked address to which codes of a transaction are sent. */
export interface StepAccount {
  account_type: string;
  account_value: string;
}

/** The server's data for a step. */
export interface StepData extends Record<string, unknown> {
  /** To be signed with the device's key. */
  nonce?: string;
  has_biometric_keys?: { [Type in BiometricType]?: boolean };
  /** Part of the text that the device's key signs during a sign-in. */
  biometric_txn_id?: string;
  user_id?: string;
  /** Type of on-chain operation. */
  type?: string;
  /** WebAuthn options as JSON. */
  params?: string;
  /** Lets guests request codes. */
  token?: string;
  accounts?: StepAccount[];
}

/** The transaction of a step, for pages that send requests themselves. */
export interface StepTransaction {
  txn_id: string;
  usage: VerifyCodeAction;
  /** The request to verify, such as a withdrawal. */
  biz_params?: unknown;
  device_info?: unknown;
}

/** The user's credentials: codes with their ids, a signature or a passkey result. */
export type StepAnswer = Record<string, unknown>;

/** A verification step for the UI. */
export interface StepRequest {
  /** All are required. But if the server lists some of them in `paramData.optional_types`, the user needs only one of those. */
  verifyTypes: VerifyType[];
  paramData: StepData;
  /** Why the last answer was rejected. Undefined at the first attempt. */
  verify_failed?: unknown;
  /** Continues with the answer. Only the first call counts. */
  verify: (response: StepAnswer) => void;
  /** Cancels the action with all its steps. */
  cancel: () => void;
  /** Only for steps of a transaction, such as a withdrawal. Account operations, such as a sign-in, have none. */
  transaction?: StepTransaction;
}

const readRawAccount = defineRecord({ account_type: id(), account_value: id() });
const readAccount = (response: unknown) => {
  const { account_type, account_value } = readRawAccount(response);
  return { account_type: accountTypeOf(account_type, account_value), account_value };
};
/**
 * Types of this device's keys that are bound to the account. The server writes them as here, so `flag` needs their names: by
 * default, it reads fields in snake case.
 */
export const readBoundKeyTypes = defineRecord({
  FaceId: flag('FaceId'),
  TouchId: flag('TouchId'),
  Passcode: flag('Passcode'),
});

/** Fields of `StepData` that are checked. All others are copied as the server sends them, so each new field belongs here, too. */
const readKnownFields = defineRecord({
  ...texts('nonce', 'biometric_txn_id', 'user_id', 'type', 'params', 'token'),
  has_biometric_keys: optionalNested(readBoundKeyTypes),
  accounts: list(readAccount),
});

export const readStepData = (data: unknown): StepData => ({
  ...toRecordOrEmpty(data),
  ...readKnownFields(data),
});
