// Simulates the delivery of verification codes.

import { randomBytes, randomInt } from 'node:crypto';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { day, minute } from '../core/spans';
import { RejectedRequestError } from './RejectedRequestError';

export type CodeType = 'email' | 'sms' | 'voice';

/** Addresses that can receive codes. */
export interface Addresses {
  email?: string;
  phone?: string;
}

/** A sent code or link, also if it was sent by text message or call. */
export interface Mail {
  id: string;
  to: string;
  type: CodeType;
  /** Code, or path of a link. */
  code: string;
  /** Action that the code confirms, as named by the app. */
  action: string;
  time: number;
  isUsed: boolean;
}

/** Minimum time between two codes for the same action, unless the first one was used. */
const minInterval = minute;
/** Milliseconds until a code expires. */
const lifetime = 600_000;
/** Maximum number of codes of one type that an address receives within 24 hours. */
const maxPerDay = 20;

export const mailsIn = oncePerWorld((): Mail[] => []);
const addressesIn = oncePerWorld(() => new Map<string, Addresses>());

/** Creates a token that allows guests to request codes, for these addresses only. */
export const allowCodes = (world: World, addresses: Addresses): string => {
  const token = randomBytes(16).toString('hex');
  addressesIn(world).set(token, addresses);
  return token;
};

export const addressesOfToken = (world: World, token: string) => addressesIn(world).get(token);

export const addressFor = ({ email, phone }: Addresses, type: CodeType): string => {
  const address = type === 'email' ? email : phone;
  if (!address) throw new RejectedRequestError(-1, `the account has no address for ${type}`);
  return address;
};

/** Adds a code or link to the sandbox mailbox. */
export const deliver = (world: World, mail: Omit<Mail, 'time' | 'isUsed'>) => {
  mailsIn(world).unshift({ ...mail, time: world.clock.now(), isUsed: false });
  world.onCode?.(mail.to, mail.code);
};

/** Sends a code and returns its id. */
export const sendCode = (world: World, addresses: Addresses, type: CodeType, action: string): string => {
  const mails = mailsIn(world);
  const time = world.clock.now();
  const to = addressFor(addresses, type);
  const earlierMails = mails.filter((mail) => mail.to === to && mail.type === type);
  if (earlierMails.some((mail) => !mail.isUsed && mail.action === action && time - mail.time < minInterval))
    throw new RejectedRequestError(-4, 'too quick');
  if (earlierMails.filter((mail) => time - mail.time < day).length >= maxPerDay)
    throw new RejectedRequestError(-109925, 'too many codes');
  const id = randomBytes(8).toString('hex');
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  deliver(world, { id, to, type, code, action });
  return id;
};

/** Finds an unused and unexpired code that was sent to this address. */
export const findCode = (world: World, to: string, id: unknown, code: unknown): Mail | undefined => {
  const mail = mailsIn(world).find((candidate) => candidate.id === id);
  const isValid =
    mail?.to === to && mail.code === code && !mail.isUsed && world.clock.now() - mail.time < lifetime;
  return isValid ? mail : undefined;
};

/** Call this only after all codes of a request are checked, because each can be used once. */
export const markUsed = (mails: readonly Mail[]) => {
  for (const mail of mails) mail.isUsed = true;
};

/** Sandbox mailbox: sent codes and links, optionally for one address. The latest first. */
export const readMails = (world: World, to?: string) =>
  mailsIn(world)
    .filter((mail) => !to || mail.to === to)
    .map(({ id: _id, ...mail }) => mail);
