import { randomBytes } from 'node:crypto';
import type { Identity } from '../account/accounts';
import type { World } from '../core/service';
import { oncePerWorld } from '../user/oncePerWorld';

/** Somebody as a provider knows them. */
export type OutsidePerson = Pick<Identity, 'account' | 'account_type'>;

const peopleIn = oncePerWorld(() => new Map<string, OutsidePerson>());

/** A text by which a provider vouches for somebody. */
export const vouchFor = (world: World, person: OutsidePerson): string => {
  const token = randomBytes(16).toString('hex');
  peopleIn(world).set(token, person);
  return token;
};

export const personOf = (world: World, token: unknown): OutsidePerson | undefined =>
  peopleIn(world).get(String(token));

/** The same for a text that can be used once. */
export const takePerson = (world: World, token: unknown): OutsidePerson | undefined => {
  const person = personOf(world, token);
  peopleIn(world).delete(String(token));
  return person;
};
