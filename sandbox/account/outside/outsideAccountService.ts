// Simulates the sign-in with accounts of external providers.

import { randomBytes } from 'node:crypto';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service, World } from '../../core/service';
import { type Account, addAccount, createUserId, findAccount } from '../accounts';
import { clearAttempts, rejectIfLocked } from '../attempts';
import { type Caller, type Conversation, type ConversationRequest, converse } from '../conversations';
import { RejectedRequestError } from '../RejectedRequestError';
import { authenticatorSteps } from '../signInConversations';
import { signIn } from '../signIns';
import { codeStep, passwordStep } from '../steps';
import { type OutsidePerson, personOf } from './outsidePeople';

/** Linked accounts by provider and the user's account there. */
const linksIn = oncePerWorld(() => new Map<string, Account>());

const keyOf = (type: unknown, { account }: OutsidePerson) => `${String(type)} ${account}`;

/** Identity confirmed by the external provider, with an `id_token` or a `hash`. */
const verifiedPerson = (world: World, { third_account_data }: ConversationRequest): OutsidePerson => {
  const { id_token, hash }: ConversationRequest = Object(third_account_data);
  const person = personOf(world, id_token ?? hash);
  if (!person) throw new RejectedRequestError(-101302, 'the provider does not vouch for anybody');
  return person;
};

/** Keeps the first two characters of an e-mail address, or the first four and last two of a phone number. */
const maskAddress = (text: string) => text.replace(/(?<=^..).*(?=@)|(?<=^.{4}).*(?=.{2}$)/, '****');

async function* completeSignIn(
  world: World,
  account: Account,
  request: ConversationRequest,
  { platform }: Caller,
): Conversation {
  rejectIfLocked(world, account.userId);
  yield* authenticatorSteps(world, account);
  clearAttempts(world, account.userId);
  return signIn(world, account, request, platform);
}

/** Signs in a linked account. Otherwise offers to link an account with the same address. */
async function* thirdAuth(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const person = verifiedPerson(world, request);
  const linkedAccount = linksIn(world).get(keyOf(request.third_account_type, person));
  if (linkedAccount) return yield* completeSignIn(world, linkedAccount, request, caller);
  const account = findAccount(world, person.account);
  if (!account) throw new RejectedRequestError(-2002, 'account not found');
  const accounts = [{ account_type: person.account_type, account_value: maskAddress(person.account) }];
  throw new RejectedRequestError(-101305, 'an account can be linked', { accounts });
}

/** Creates an account with the address that the provider has confirmed. */
async function* thirdRegister(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const person = verifiedPerson(world, request);
  if (findAccount(world, person.account)) throw new RejectedRequestError(-101304, 'account exists');
  const userId = createUserId();
  const account: Account = {
    userId,
    identities: [{ ...person, account_info_tag: 'master' }],
    // Random, so that no password works until the user sets one.
    salt: randomBytes(32).toString('hex'),
    verifier: randomBytes(32).toString('hex'),
    nickname: `User-${userId.slice(-4)}`,
    createTime: world.clock.now(),
  };
  addAccount(world, account);
  linksIn(world).set(keyOf(request.third_account_type, person), account);
  return yield* completeSignIn(world, account, request, caller);
}

/** Links the existing account with the same address, after its password and a code. */
async function* thirdBind(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const person = verifiedPerson(world, request);
  const account = findAccount(world, person.account);
  if (!account) throw new RejectedRequestError(-2002, 'account not found');
  rejectIfLocked(world, account.userId);
  yield passwordStep(world, account, request.srp_A);
  yield codeStep(world, account.userId, account.identities);
  linksIn(world).set(keyOf(request.third_account_type, person), account);
  return yield* completeSignIn(world, account, request, caller);
}

/** Requests in several steps: each `yield` asks the user for a code or a password, and continues once it is correct. */
const conversations = {
  '/third_account/auth': thirdAuth,
  '/third_account/register': thirdRegister,
  '/third_account/bind': thirdBind,
};

export const outsideAccountService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    for (const [path, conversation] of Object.entries(conversations))
      converse(app, world, path, (request, caller) => conversation(world, request, caller));
  },
};
