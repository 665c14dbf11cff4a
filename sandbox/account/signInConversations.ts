// Simulates how users sign up, sign in and recover their account.

import type { World } from '../core/service';
import {
  type Account,
  addAccount,
  createUserId,
  type Identity,
  rejectExistingAccount,
  requireExistingAccount,
} from './accounts';
import { clearAttempts, rejectIfLocked } from './attempts';
import type { Caller, Conversation, ConversationRequest, ConversationStep } from './conversations';
import { boundKeysOf, credentialsOf } from './outside/credentials';
import { RejectedRequestError } from './RejectedRequestError';
import { signIn, signInsOf, signOut } from './signIns';
import {
  authenticatorStep,
  codeStep,
  newPasswordStep,
  passkeyStep,
  passwordStep,
  phoneKeyStep,
  preparePasswordKey,
  questionStep,
} from './steps';

// Each `yield` sends a step to the client, and continues after a valid answer: see `converse`.

const identityOf = ({ account, account_type }: ConversationRequest): Identity => ({
  account: String(account).trim(),
  account_type: account_type === 'phone_number' ? 'phone_number' : 'email',
  account_info_tag: 'master',
});

/** The account's addresses of the kind that the user has entered. */
const identitiesOfType = ({ identities }: Account, text: unknown) =>
  identities.filter(({ account_type }) => (account_type === 'email') === String(text).includes('@'));

export const authenticatorSteps = (world: World, account: Account): ConversationStep[] =>
  account.otpSecret ? [authenticatorStep(world, account, account.otpSecret)] : [];

export async function* register(
  world: World,
  request: ConversationRequest,
  { platform }: Caller,
): Conversation {
  const identity = identityOf(request);
  if (!identity.account) throw new RejectedRequestError(-1, 'account is missing');
  rejectExistingAccount(world, identity.account);
  rejectIfLocked(world, identity.account);
  // Creating the key that encrypts the new password can take seconds, so start before the user has entered the code.
  void preparePasswordKey();
  yield codeStep(world, identity.account, [identity]);

  const userId = createUserId();
  const password = { salt: '', verifier: '' };
  yield await newPasswordStep(userId, (newPassword) => Object.assign(password, newPassword));
  // Another client may have registered the address in the meantime.
  rejectExistingAccount(world, identity.account);
  const nickname = `User-${userId.slice(-4)}`;
  const account = {
    userId,
    identities: [identity],
    nickname,
    createTime: world.clock.now(),
    ...password,
  };
  addAccount(world, account);
  clearAttempts(world, identity.account);
  return signIn(world, account, request, platform);
}

export async function* login(world: World, request: ConversationRequest, { platform }: Caller): Conversation {
  const account = requireExistingAccount(world, request.account);
  rejectIfLocked(world, account.userId);
  // A passkey replaces the password and all codes.
  if (request.enable_passkey && credentialsOf(world, account).some(({ is_biometric }) => !is_biometric)) {
    yield passkeyStep();
    return signIn(world, account, request, platform);
  }
  // `srp_A` is the client's public value in SRP, which checks the password without transmitting it.
  yield passwordStep(world, account, request.srp_A);
  // A phone with a bound key signs the request instead of entering codes.
  const phoneKey = Object.entries(boundKeysOf(world, account, [request.biometric_key_md5])).find(
    ([, isBound]) => isBound,
  );
  if (phoneKey) yield phoneKeyStep(account, phoneKey[0]);
  else {
    yield codeStep(world, account.userId, identitiesOfType(account, request.account));
    yield* authenticatorSteps(world, account);
  }
  clearAttempts(world, account.userId);
  return signIn(world, account, request, platform);
}

export async function* forgetPassword(world: World, request: ConversationRequest): Conversation {
  const account = requireExistingAccount(world, request.account);
  rejectIfLocked(world, account.userId);
  // As in `register`, start creating the key early.
  void preparePasswordKey();
  yield codeStep(world, account.userId, identitiesOfType(account, request.account));
  yield* authenticatorSteps(world, account);
  yield await newPasswordStep(account.userId, (newPassword) => Object.assign(account, newPassword));
  clearAttempts(world, account.userId);
  signOut(world, signInsOf(world, account));
  return {};
}

/** Removes a lost authenticator. */
export async function* resetOtp(world: World, request: ConversationRequest): Conversation {
  const account = requireExistingAccount(world, request.account);
  rejectIfLocked(world, account.userId);
  yield passwordStep(world, account, request.srp_A);
  yield codeStep(world, account.userId, account.identities);
  // A code to a single address is weak, so ask a security question as well.
  if (account.identities.length < 2) yield questionStep(world, account);
  account.otpSecret = undefined;
  clearAttempts(world, account.userId);
  return {};
}

/** Removes an address that the user has lost, if another one remains. */
export async function* resetSecurityAccount(world: World, request: ConversationRequest): Conversation {
  const account = requireExistingAccount(world, request.account);
  rejectIfLocked(world, account.userId);
  const lostIdentities = identitiesOfType(account, request.account);
  const remainingIdentities = account.identities.filter((identity) => !lostIdentities.includes(identity));
  if (!remainingIdentities.length) throw new RejectedRequestError(-100505, 'the only address of the account');
  yield passwordStep(world, account, request.srp_A);
  yield codeStep(world, account.userId, remainingIdentities);
  yield* authenticatorSteps(world, account);
  account.identities = remainingIdentities;
  clearAttempts(world, account.userId);
  return {};
}
