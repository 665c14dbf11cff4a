// Simulates the verification of actions.

import { randomBytes } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import type { Account } from '../account/accounts';
import { rejectIfLocked, rejectWrongAnswer } from '../account/attempts';
import { isAuthenticatorCode } from '../account/authenticator';
import { findCode, type Mail, markUsed } from '../account/codes';
import { isLinkOpened } from '../account/links';
import { type Credential, phoneKeyOf } from '../account/outside/credentials';
import { recordVerifiedTransaction } from '../account/passedTransactions';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { isSignedByPhone, typeOfOperation } from '../onchain/operations/phoneProof';

type RequestBody = Record<string, unknown>;

/**
 * Verification of an action, such as a withdrawal, by codes or keys. The app and the servers call this a transaction, though it
 * moves no money.
 */
export interface Transaction {
  id: string;
  account: Account;
  /** The action to confirm. The verification is not valid for any other one. */
  usage: string;
  /** The details to confirm, as the app has sent them. */
  bizParams: unknown;
  /**
   * The remaining steps, each with its verification methods. `passKind` says which of them a step needs. "google" is the code of an
   * authenticator app.
   */
  steps: string[][];
  /** Verification methods that have succeeded. */
  passed: string[];
  nonce: string;
  /** Set by the face check in `identityServices.ts`. */
  hasPassedFace: boolean;
  /** The device key that signs on-chain operations. */
  phoneKey?: Credential;
}

const transactionsIn = oncePerWorld(() => new Map<string, Transaction>());
const configuredSteps = oncePerWorld((): { steps?: string[][] } => ({}));

/** Sets the steps of all later transactions. Without steps, they depend on the account. */
export const setVerificationSteps = (world: World, steps?: string[][]) => {
  configuredSteps(world).steps = steps;
};

const addressOf = ({ identities }: Account, type: string) =>
  identities.find(({ account_type }) => account_type === type)?.account;

const defaultSteps = (account: Account): string[][] => {
  const codes = [
    addressOf(account, 'email') && 'email',
    addressOf(account, 'phone_number') && 'sms',
    account.otpSecret && 'google',
  ];
  return [codes.filter((kind) => typeof kind === 'string' && kind !== '') as string[]];
};

const keyKinds = new Set(['passkey', 'faceid', 'touchid', 'passcode']);

/** Steps for users without their device key: the same ones without keys, and at least the default codes. */
const stepsWithoutKeys = (steps: string[][], account: Account): string[][] => {
  const remainingSteps = steps.filter((kinds) => !kinds.some((kind) => keyKinds.has(kind.toLowerCase())));
  return remainingSteps.length || !steps.length ? remainingSteps : defaultSteps(account);
};

export const openTransaction = (
  world: World,
  account: Account,
  { usage, biz_params: bizParams, biometric_key, ext }: RequestBody,
): Transaction => {
  // Only on-chain operations are signed with the device key.
  const phoneKey = typeOfOperation(String(usage)) ? phoneKeyOf(world, account, biometric_key) : undefined;
  const keyStep = phoneKey && [[phoneKey.biometric_type ?? '']];
  const requiredSteps = configuredSteps(world).steps ?? keyStep ?? defaultSteps(account);
  const transaction = {
    id: randomBytes(8).toString('hex'),
    account,
    usage: String(usage),
    bizParams,
    // The app sends "other" if the user can't use passkeys.
    steps: (ext === 'other' ? stepsWithoutKeys(requiredSteps, account) : requiredSteps).map((kinds) => [
      ...kinds,
    ]),
    passed: [],
    nonce: randomBytes(32).toString('base64url'),
    hasPassedFace: false,
    ...(phoneKey && { phoneKey }),
  };
  transactionsIn(world).set(transaction.id, transaction);
  if (!transaction.steps.length) recordVerifiedTransaction(world, transaction);
  return transaction;
};

export const transactionOf = (world: World, id: unknown, account: Account): Transaction => {
  const transaction = transactionsIn(world).get(String(id));
  if (transaction?.account !== account) throw new RejectedRequestError(49999901, 'invalid transaction');
  return transaction;
};

/**
 * Whether a request has the same details as its transaction. This doesn't mean that the user has completed the verification:
 * `consumeTransaction` checks that.
 */
export const matchesTransaction = (world: World, id: unknown, account: Account, details: object) =>
  isDeepStrictEqual(transactionOf(world, id, account).bizParams, details);

/** Rejects a request whose details differ from those of its transaction. Accepts incomplete verifications, too. */
export const rejectChangedDetails = (world: World, id: unknown, account: Account, details: object) => {
  if (!matchesTransaction(world, id, account, details))
    throw new RejectedRequestError(49999902, 'this is not what was confirmed');
};

/** Marks a method as succeeded. A step needs all of its codes, or one method of another type. */
export const passKind = (world: World, transaction: Transaction, kind: string) => {
  const { steps, passed } = transaction;
  const [step = []] = steps;
  const remainingKinds = step.filter((other) => other.toLowerCase() !== kind);
  const isCode = ['sms', 'email', 'google'].includes(kind);
  if (remainingKinds.length === step.length)
    throw new RejectedRequestError(-1, `the next step does not ask for ${kind}`);
  if (isCode && remainingKinds.length) steps[0] = remainingKinds;
  else steps.shift();
  passed.push(kind);
  if (!steps.length) recordVerifiedTransaction(world, transaction);
};

/** Returns the message with the code for methods that send one, so that it can be marked as used. */
type MethodCheck = (world: World, transaction: Transaction, body: RequestBody) => boolean | Mail;

const hasText = (value: unknown) => typeof value === 'string' && value !== '';
const isCodeTo =
  (type: string, ...fields: string[]): MethodCheck =>
  (world, { account }, body) =>
    fields
      .map((field) => findCode(world, addressOf(account, type) ?? '', body[`${field}_id`], body[field]))
      .find((mail) => mail) ?? false;
const isSigned: MethodCheck = (_world, transaction, { biometric_signature }) => {
  const { usage, phoneKey } = transaction;
  // Only signatures of on-chain operations are verified. For other actions, any text counts.
  if (!typeOfOperation(usage)) return hasText(biometric_signature);
  return phoneKey !== undefined && isSignedByPhone(transaction, phoneKey, String(biometric_signature));
};

/** Verification methods by their name in `verify_types` of a request. `kind` is their lower-case name in `Transaction.steps`. */
const methods: Partial<Record<string, { kind: string; isValid: MethodCheck; errorCode: number }>> = {
  email_code: { kind: 'email', isValid: isCodeTo('email', 'email_code'), errorCode: -4209 },
  sms_code: { kind: 'sms', isValid: isCodeTo('phone_number', 'sms_code', 'voice_code'), errorCode: -4209 },
  verify_otp: {
    kind: 'google',
    isValid: (world, { account: { otpSecret } }, { verify_otp }) =>
      otpSecret !== undefined && isAuthenticatorCode(otpSecret, verify_otp, world.clock.now()),
    errorCode: -4212,
  },
  hyperlink: {
    kind: 'hyperlink',
    isValid: (world, _transaction, { code_id }) => isLinkOpened(world, String(code_id)),
    errorCode: -101012,
  },
  kyc_face: { kind: 'kyc_face', isValid: (_world, { hasPassedFace }) => hasPassedFace, errorCode: -101033 },
  verify_passkey: { kind: 'passkey', isValid: (_w, _t, { params }) => hasText(params), errorCode: -101601 },
  verify_FaceId: { kind: 'faceid', isValid: isSigned, errorCode: -101601 },
  verify_TouchId: { kind: 'touchid', isValid: isSigned, errorCode: -101601 },
  verify_Passcode: { kind: 'passcode', isValid: isSigned, errorCode: -101601 },
};

/**
 * Completes the current step with the codes or keys of a request. All of them are checked before any of them counts. Wrong codes
 * count towards locking the account.
 */
export const passStep = (world: World, transaction: Transaction, body: RequestBody) => {
  const { userId } = transaction.account;
  rejectIfLocked(world, userId);
  const types = Array.isArray(body.verify_types) ? body.verify_types.map(String) : [];
  const sentMethods = types.map((type) => {
    const method = methods[type];
    if (!method) throw new RejectedRequestError(-1, `unknown proof ${type}`);
    return method;
  });
  const expectedMethods = transaction.steps[0]?.map((kind) => kind.toLowerCase()) ?? [];
  const matchingMethods = sentMethods.filter(({ kind }) => expectedMethods.includes(kind));
  // A repeated request after a lost response.
  if (
    !matchingMethods.length &&
    sentMethods.length &&
    sentMethods.every(({ kind }) => transaction.passed.includes(kind))
  )
    return;
  const results = sentMethods.map(({ kind, isValid, errorCode }) => {
    const result = isValid(world, transaction, body);
    if (result) return result;
    // Wrong codes: after too many of them, `rejectWrongAnswer` locks the account.
    if (errorCode === -4209 || errorCode === -4212)
      return rejectWrongAnswer(world, userId, errorCode, kind === 'google' ? 'otp' : kind);
    throw new RejectedRequestError(errorCode, 'not confirmed yet');
  });
  if (!matchingMethods.length)
    throw new RejectedRequestError(-1, `the next step asks for ${expectedMethods.join(', ') || 'nothing'}`);
  markUsed(results.filter((proof) => typeof proof === 'object'));
  for (const { kind } of matchingMethods)
    // No step is left if another method has completed the last one.
    if (transaction.steps[0]?.length) passKind(world, transaction, kind);
};
