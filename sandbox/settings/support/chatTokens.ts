// Simulates the tokens that identify users to the help desk.

import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Account } from '../../account/accounts';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';

/** Shared by the exchange and its help desk. */
const secretIn = oncePerWorld(() => randomBytes(32));
/** Seconds for which a token is valid. */
const lifetime = 600;

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const sign = (world: World, text: string) => createHmac('sha256', secretIn(world)).update(text).digest();

/** A user of the help desk. Guests enter these fields themselves. */
export interface Visitor {
  name: string;
  email: string;
  /** Only entered by guests: tokens don't contain it. */
  phone?: string;
}

/** Creates a signed token that identifies a user to the help desk. */
export const chatTokenFor = (world: World, { userId, nickname, identities }: Account): string => {
  const email = identities.find(({ account_type }) => account_type === 'email')?.account ?? '';
  const expires = Math.floor(world.clock.now() / 1000) + lifetime;
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ external_id: userId, name: nickname, email, exp: expires })}`;
  return `${text}.${sign(world, text).toString('base64url')}`;
};

/** Reads the user from a token; undefined if it is forged or expired. */
export const visitorOf = (world: World, token: string): Visitor | undefined => {
  const [header = '', content = '', signature = ''] = token.split('.');
  const [actual, expected] = [Buffer.from(signature, 'base64url'), sign(world, `${header}.${content}`)];
  if (actual.length !== expected.length || !timingSafeEqual(actual, expected)) return undefined;
  const { name, email, exp } = JSON.parse(Buffer.from(content, 'base64url').toString()) as Visitor & {
    exp: number;
  };
  return exp * 1000 > world.clock.now() ? { name, email } : undefined;
};
