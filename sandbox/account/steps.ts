// Simulates the server's checks of passwords, codes and keys.

import { constants, generateKeyPair, privateDecrypt, randomBytes, randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { generateSalt } from 'secure-remote-password/client';
import { deriveSession, generateEphemeral } from 'secure-remote-password/server';
import type { World } from '../core/service';
import type { Account, Identity } from './accounts';
import { rejectWrongAnswer } from './attempts';
import { isAuthenticatorCode } from './authenticator';
import { allowCodes, findCode, markUsed } from './codes';
import type { ConversationRequest, ConversationStep } from './conversations';
import { matchesChallenge, passkeyOptions } from './outside/credentials';
import { RejectedRequestError } from './RejectedRequestError';

/** Checks the password with SRP, which doesn't transmit it. The app answers `verify_password` with the proof `client_M`. */
export const passwordStep = (world: World, account: Account, clientPublic: unknown): ConversationStep => {
  const { userId, salt, verifier } = account;
  const ephemeral = generateEphemeral(verifier);
  return {
    require: ['verify_password'],
    data: { user_id: userId, salt, srp_B: ephemeral.public },
    check: ({ client_M }) => {
      try {
        deriveSession(ephemeral.secret, String(clientPublic), salt, userId, verifier, String(client_M));
      } catch {
        rejectWrongAnswer(world, userId, -4201);
      }
    },
  };
};

const maskAddress = (text: string) =>
  text.includes('@') ? text.replace(/^(.).*(?=@)/, '$1***') : text.replace(/.(?=.{3})/g, '*');

/** Checks the codes sent to all these addresses. Wrong codes count as failed attempts of `subject`, a user id or an address. */
export const codeStep = (
  world: World,
  subject: string,
  identities: Pick<Identity, 'account' | 'account_type'>[],
): ConversationStep => {
  const email = identities.find(({ account_type }) => account_type === 'email')?.account;
  const phone = identities.find(({ account_type }) => account_type === 'phone_number')?.account;
  const find = (answer: ConversationRequest, kind: string, to: string) =>
    findCode(world, to, answer[`${kind}_code_id`], answer[`${kind}_code`]) ??
    rejectWrongAnswer(world, subject, -4209);
  return {
    require: [...(email ? ['email_code'] : []), ...(phone ? ['sms_code'] : [])],
    data: {
      // With this token, the app requests that the codes are sent.
      token: allowCodes(world, { email, phone }),
      accounts: identities.map(({ account, account_type }) => ({
        account_type,
        account_value: maskAddress(account),
      })),
    },
    check: (answer) => {
      // The user can have the code for the phone read out in a call.
      const kind = answer.voice_code ? 'voice' : 'sms';
      markUsed([
        ...(email ? [find(answer, 'email', email)] : []),
        ...(phone ? [find(answer, kind, phone)] : []),
      ]);
    },
  };
};

/** Checks a code of the user's authenticator. */
export const authenticatorStep = (world: World, { userId }: Account, secret: string): ConversationStep => ({
  require: ['verify_otp'],
  check: ({ verify_otp }) => {
    if (!isAuthenticatorCode(secret, verify_otp, world.clock.now())) rejectWrongAnswer(world, userId, -4212);
  },
});

/**
 * Asks for a signature with the phone's key, which the user unlocks with biometrics or the passcode. The sandbox accepts any
 * signature here. `type`: "FaceId", "TouchId" or "Passcode".
 */
export const phoneKeyStep = ({ userId }: Account, type: string): ConversationStep => ({
  require: [`verify_${type}`],
  data: { nonce: randomBytes(8).toString('hex'), user_id: userId },
  check: ({ biometric_signature }) => {
    if (!biometric_signature) throw new RejectedRequestError(-101601, 'not signed');
  },
});

/** Asks for an existing passkey. The sandbox stores no public keys, so it only checks the challenge. */
export const passkeyStep = (): ConversationStep => {
  const challenge = randomBytes(32).toString('base64url');
  return {
    require: ['verify_passkey'],
    data: { params: passkeyOptions(challenge) },
    check: ({ params }) => {
      if (!matchesChallenge(params, 'webauthn.get', challenge))
        throw new RejectedRequestError(-101601, 'not a passkey for this request');
    },
  };
};

/** Answers by question. */
const parseAnswers = (questions: unknown): Record<string, string> => {
  const list: { question: string; answer: string }[] = JSON.parse(String(questions ?? '[]'));
  return Object.fromEntries(list.map(({ question, answer }) => [question, answer]));
};

/** Checks the registration period or the nickname; one right answer is enough. */
export const questionStep = (world: World, { userId, nickname, createTime }: Account): ConversationStep => ({
  require: ['questions'],
  check: ({ questions }) => {
    const answers = parseAnswers(questions);
    // The period is "START_END" in seconds.
    const [start = 0, end = 0] = (answers.registrationtime ?? '').split('_').map(Number);
    const isInPeriod = start * 1000 <= createTime && createTime < end * 1000;
    if (answers.nickname !== nickname && !isInPeriod) rejectWrongAnswer(world, userId, -5203);
  },
});

interface KeyPair {
  publicKey: string;
  privateKey: string;
}

const cache = path.join(import.meta.dirname, '../../node_modules/.cache/sandbox');
const keyFile = path.join(cache, 'passwordKey.json');

const generateKey = (): Promise<KeyPair> =>
  promisify(generateKeyPair)('rsa', {
    modulusLength: 4096,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  });

/** Creating a key takes seconds, so all sandboxes on a machine share one. */
const loadOrCreateKey = async (): Promise<KeyPair> => {
  const storedKey = await readFile(keyFile, 'utf8').catch(() => undefined);
  if (storedKey) return JSON.parse(storedKey);
  const keyPair = await generateKey();
  const temporaryFile = `${keyFile}.${randomUUID()}`;
  await mkdir(cache, { recursive: true });
  await writeFile(temporaryFile, JSON.stringify(keyPair), { mode: 0o600 });
  await rename(temporaryFile, keyFile);
  return keyPair;
};
let passwordKey: Promise<KeyPair> | undefined;

export const preparePasswordKey = () => (passwordKey ??= loadOrCreateKey());

/** Removes the PKCS #1 padding itself, because Node no longer supports it. */
const decipher = (key: string, text: string) => {
  const padded = privateDecrypt({ key, padding: constants.RSA_NO_PADDING }, Buffer.from(text, 'base64'));
  if (padded[0] !== 0 || padded[1] !== 2) throw new RejectedRequestError(-1, 'unreadable password_secret');
  return padded.subarray(padded.indexOf(0, 2) + 1).toString();
};

/** Lets the user set a password. The service only receives its verifier. */
export const newPasswordStep = async (
  userId: string,
  savePassword: (password: { salt: string; verifier: string }) => void,
): Promise<ConversationStep> => {
  const { publicKey, privateKey } = await preparePasswordKey();
  const salt = generateSalt();
  return {
    require: ['password_secret'],
    data: { user_id: userId, salt, key: publicKey, key_ver: 'sandbox' },
    check: ({ password_secret, key_ver }) => {
      if (key_ver !== 'sandbox') throw new RejectedRequestError(-1, 'unknown key_ver');
      // RSA can only encrypt short texts, so the app sends the verifier in several parts.
      const encryptedParts = String(password_secret).split('|||');
      savePassword({ salt, verifier: encryptedParts.map((part) => decipher(privateKey, part)).join('') });
    },
  };
};
