// Simulates changes of an account's security settings.

import type { World } from '../core/service';
import { type Account, closeAccount, findAccount, type Identity, rejectExistingAccount } from './accounts';
import { clearAttempts, rejectIfLocked, rejectWrongAnswer } from './attempts';
import { createOtpSecret, isAuthenticatorCode } from './authenticator';
import type { Caller, Conversation, ConversationRequest, ConversationStep } from './conversations';
import { consumeTransaction } from './passedTransactions';
import { RejectedRequestError } from './RejectedRequestError';
import { authenticatorSteps } from './signInConversations';
import { accountOf, signInsOf, signOut } from './signIns';
import { codeStep, newPasswordStep, passwordStep } from './steps';

// Each `yield` in a conversation sends a step to the client, and returns once the client has answered it correctly.

/** Rejects requests without a valid sign-in. */
export const requireAccount = (world: World, authorization?: string): Account => {
  const account = accountOf(world, authorization);
  if (!account) throw new RejectedRequestError(-16202, 'sign-in expired');
  return account;
};

/** Sends the secret for a new authenticator app, and checks the first code that the app creates from it. */
const firstCodeStep = (world: World, { userId, identities }: Account, secret: string): ConversationStep => ({
  require: ['otp_code'],
  data: { secret, username: identities[0]?.account },
  check: ({ otp_code, verify_otp }) => {
    if (!isAuthenticatorCode(secret, otp_code ?? verify_otp, world.clock.now()))
      rejectWrongAnswer(world, userId, -4212);
  },
});

/** The requested address, as one that is added to an account ("bind") after its registration. */
const newIdentity = ({ account, account_type }: ConversationRequest): Identity => ({
  account: String(account).trim(),
  account_type: account_type === 'phone_number' ? 'phone_number' : 'email',
  account_info_tag: 'bind',
});

/** Adds or removes an email address or phone number, or closes the account. */
export async function* changeAccount(
  world: World,
  request: ConversationRequest,
  caller: Caller,
): Conversation {
  const account = requireAccount(world, caller.authorization);
  const { action } = request;
  rejectIfLocked(world, account.userId);
  const requestedAddress = newIdentity(request);
  const hasOneAddress = account.identities.length < 2;
  if (action === 'account_bind') {
    rejectExistingAccount(world, requestedAddress.account);
    if (account.identities.some(({ account_type }) => account_type === requestedAddress.account_type))
      throw new RejectedRequestError(-100504, 'the account has an address of this kind');
  } else if (action === 'account_unbind' && hasOneAddress)
    throw new RejectedRequestError(-100505, 'the only address of the account');

  yield codeStep(world, account.userId, account.identities);
  yield* authenticatorSteps(world, account);
  if (action === 'account_bind') {
    yield codeStep(world, account.userId, [requestedAddress]);
    // Another user may have added the address since the first check.
    rejectExistingAccount(world, requestedAddress.account);
    account.identities.push(requestedAddress);
  } else if (action === 'account_unbind')
    // An account has at most one address of each type.
    account.identities = account.identities.filter(
      ({ account_type }) => account_type !== requestedAddress.account_type,
    );
  else if (action === 'close_user') {
    signOut(world, signInsOf(world, account));
    closeAccount(world, account);
  } else throw new RejectedRequestError(-1, `unknown action ${String(action)}`);
  clearAttempts(world, account.userId);
  return {};
}

/** Checks that the user can receive codes at an address. */
export async function* verifyAccount(
  world: World,
  request: ConversationRequest,
  caller: Caller,
): Conversation {
  const account = requireAccount(world, caller.authorization);
  yield codeStep(world, account.userId, [newIdentity(request)]);
  return {};
}

/** Adds an authenticator. First, the user enters the codes that were sent to all addresses of the account. */
export async function* bindOtp(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const account = requireAccount(world, caller.authorization);
  if (findAccount(world, request.account) !== account)
    throw new RejectedRequestError(-2002, 'account not found');
  rejectIfLocked(world, account.userId);
  yield codeStep(world, account.userId, account.identities);
  const secret = createOtpSecret();
  yield firstCodeStep(world, account, secret);
  account.otpSecret = secret;
  return {};
}

/** Newer version of `bindOtp`: the user was already verified by the transaction `txn_id`. */
export async function* bindOtpAfterTransaction(
  world: World,
  request: ConversationRequest,
  caller: Caller,
): Conversation {
  const account = requireAccount(world, caller.authorization);
  consumeTransaction(world, request.txn_id, account, 'bind_otp');
  const secret = createOtpSecret();
  yield firstCodeStep(world, account, secret);
  account.otpSecret = secret;
  return {};
}

export async function* changePassword(world: World, request: ConversationRequest): Conversation {
  // Unlike the other requests, this one has the token in its body.
  const account = requireAccount(world, String(request.access_token));
  rejectIfLocked(world, account.userId);
  yield passwordStep(world, account, request.srp_A);
  yield await newPasswordStep(account.userId, (credentials) => Object.assign(account, credentials));
  clearAttempts(world, account.userId);
  return {};
}
