import { randomBytes } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import type { Account } from '../account/accounts';
import { refuseAnswer, refuseLocked } from '../account/attempts';
import { isAuthenticatorCode } from '../account/authenticator';
import { findCode, type Mail, markUsed } from '../account/codes';
import { isLinkOpened } from '../account/links';
import { passTransaction } from '../account/passedTransactions';
import { Refusal } from '../account/Refusal';
import type { World } from '../core/service';
import { isSignedByPhone, typeOfOperation } from '../onchain/operations/phoneProof';
import { type Credential, phoneKeyOf } from '../outside/credentials';
import { oncePerWorld } from '../user/oncePerWorld';

type Answer = Record<string, unknown>;

export interface Transaction {
  id: string;
  account: Account;
  /** The action that the user confirms: no other one takes the proof. */
  usage: string;
  /** What the user confirms, as the app has told it. */
  bizParams: unknown;
  /** The kinds of proof of each step that is still to be passed. */
  steps: string[][];
  /** The kinds of proof that were right. */
  passed: string[];
  nonce: string;
  hasPassedFace: boolean;
  /** Of the phone on which the user confirms an operation on the chain. */
  phoneKey?: Credential;
}

const transactionsIn = oncePerWorld(() => new Map<string, Transaction>());
const orderedIn = oncePerWorld((): { steps?: string[][] } => ({}));

/** What all later transactions ask for; what suits the account when nothing is given. */
export const orderSteps = (world: World, steps?: string[][]) => {
  orderedIn(world).steps = steps;
};

const addressOf = ({ identities }: Account, type: string) =>
  identities.find(({ account_type }) => account_type === type)?.account;

const usualSteps = (account: Account): string[][] => {
  const codes = [
    addressOf(account, 'email') && 'email',
    addressOf(account, 'phone_number') && 'sms',
    account.otpSecret && 'google',
  ];
  return [codes.filter((kind) => typeof kind === 'string' && kind !== '') as string[]];
};

const keyKinds = new Set(['passkey', 'faceid', 'touchid', 'passcode']);

/** Who has no key at hand passes the same steps without one, and at least the usual codes. */
const stepsWithoutKeys = (steps: string[][], account: Account): string[][] => {
  const others = steps.filter((kinds) => !kinds.some((kind) => keyKinds.has(kind.toLowerCase())));
  return others.length || !steps.length ? others : usualSteps(account);
};

export const openTransaction = (
  world: World,
  account: Account,
  { usage, biz_params: bizParams, biometric_key, ext }: Answer,
): Transaction => {
  const phoneKey = typeOfOperation(String(usage)) ? phoneKeyOf(world, account, biometric_key) : undefined;
  const keyStep = phoneKey && [[phoneKey.biometric_type ?? '']];
  const wanted = orderedIn(world).steps ?? keyStep ?? usualSteps(account);
  const transaction = {
    id: randomBytes(8).toString('hex'),
    account,
    usage: String(usage),
    bizParams,
    steps: (ext === 'other' ? stepsWithoutKeys(wanted, account) : wanted).map((kinds) => [...kinds]),
    passed: [],
    nonce: randomBytes(32).toString('base64url'),
    hasPassedFace: false,
    ...(phoneKey && { phoneKey }),
  };
  transactionsIn(world).set(transaction.id, transaction);
  if (!transaction.steps.length) passTransaction(world, transaction);
  return transaction;
};

export const transactionOf = (world: World, id: unknown, account: Account): Transaction => {
  const transaction = transactionsIn(world).get(String(id));
  if (transaction?.account !== account) throw new Refusal(49999901, 'invalid transaction');
  return transaction;
};

export const isConfirmed = (world: World, id: unknown, account: Account, said: object) =>
  isDeepStrictEqual(transactionOf(world, id, account).bizParams, said);

/** Refuses an action that isn't, to the letter, what the user has seen and confirmed. */
export const checkConfirmed = (world: World, id: unknown, account: Account, said: object) => {
  if (!isConfirmed(world, id, account, said)) throw new Refusal(49999902, 'this is not what was confirmed');
};

/** A proof of one kind was right. The step is passed with all of its codes, or with one proof of another kind. */
export const passKind = (world: World, transaction: Transaction, kind: string) => {
  const { steps, passed } = transaction;
  const [step = []] = steps;
  const rest = step.filter((other) => other.toLowerCase() !== kind);
  const isCode = ['sms', 'email', 'google'].includes(kind);
  if (rest.length === step.length) throw new Refusal(-1, `the next step does not ask for ${kind}`);
  if (isCode && rest.length) steps[0] = rest;
  else steps.shift();
  passed.push(kind);
  if (!steps.length) passTransaction(world, transaction);
};

/** A proof that came by message is that message. */
type Check = (world: World, transaction: Transaction, answer: Answer) => boolean | Mail;

const hasText = (value: unknown) => typeof value === 'string' && value !== '';
const isCodeTo =
  (type: string, ...fields: string[]): Check =>
  (world, { account }, answer) =>
    fields
      .map((field) => findCode(world, addressOf(account, type) ?? '', answer[`${field}_id`], answer[field]))
      .find((mail) => mail) ?? false;
const isSigned: Check = (_world, transaction, { biometric_signature }) => {
  const { usage, phoneKey } = transaction;
  if (!typeOfOperation(usage)) return hasText(biometric_signature);
  return phoneKey !== undefined && isSignedByPhone(transaction, phoneKey, String(biometric_signature));
};

/** For each proof that the app can send: the kind that it is for, whether it is right, and the refusal. */
const proofs: Partial<Record<string, { kind: string; isRight: Check; refusal: number }>> = {
  email_code: { kind: 'email', isRight: isCodeTo('email', 'email_code'), refusal: -4209 },
  sms_code: { kind: 'sms', isRight: isCodeTo('phone_number', 'sms_code', 'voice_code'), refusal: -4209 },
  verify_otp: {
    kind: 'google',
    isRight: (world, { account: { otpSecret } }, { verify_otp }) =>
      otpSecret !== undefined && isAuthenticatorCode(otpSecret, verify_otp, world.clock.now()),
    refusal: -4212,
  },
  hyperlink: {
    kind: 'hyperlink',
    isRight: (world, _transaction, { code_id }) => isLinkOpened(world, String(code_id)),
    refusal: -101012,
  },
  kyc_face: { kind: 'kyc_face', isRight: (_world, { hasPassedFace }) => hasPassedFace, refusal: -101033 },
  verify_passkey: { kind: 'passkey', isRight: (_w, _t, { params }) => hasText(params), refusal: -101601 },
  verify_FaceId: { kind: 'faceid', isRight: isSigned, refusal: -101601 },
  verify_TouchId: { kind: 'touchid', isRight: isSigned, refusal: -101601 },
  verify_Passcode: { kind: 'passcode', isRight: isSigned, refusal: -101601 },
};

/** Checks all proofs of an answer before any of them counts. Wrong codes are counted for the account. */
export const passStep = (world: World, transaction: Transaction, answer: Answer) => {
  const { userId } = transaction.account;
  refuseLocked(world, userId);
  const types = Array.isArray(answer.verify_types) ? answer.verify_types.map(String) : [];
  const given = types.map((type) => {
    const proof = proofs[type];
    if (!proof) throw new Refusal(-1, `unknown proof ${type}`);
    return proof;
  });
  const asked = transaction.steps[0]?.map((kind) => kind.toLowerCase()) ?? [];
  const counted = given.filter(({ kind }) => asked.includes(kind));
  // The answer to an earlier request was lost on its way.
  if (!counted.length && given.length && given.every(({ kind }) => transaction.passed.includes(kind))) return;
  const proved = given.map(({ isRight, refusal }) => {
    const proof = isRight(world, transaction, answer);
    if (proof) return proof;
    if (refusal === -4209 || refusal === -4212) return refuseAnswer(world, userId, refusal);
    throw new Refusal(refusal, 'not confirmed yet');
  });
  if (!counted.length) throw new Refusal(-1, `the next step asks for ${asked.join(', ') || 'nothing'}`);
  markUsed(proved.filter((proof) => typeof proof === 'object'));
  for (const { kind } of counted) if (transaction.steps[0]?.length) passKind(world, transaction, kind);
};
