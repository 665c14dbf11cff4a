// Simulates the identity tokens of external providers.

import { randomBytes } from 'node:crypto';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { Identity } from '../accounts';

/** A user's identity at an external provider. */
export type OutsidePerson = Pick<Identity, 'account' | 'account_type'>;

const peopleIn = oncePerWorld(() => new Map<string, OutsidePerson>());

/** Issues a token with which a provider confirms an identity. */
export const issueIdentityToken = (world: World, person: OutsidePerson): string => {
  const token = randomBytes(16).toString('hex');
  peopleIn(world).set(token, person);
  return token;
};

/** The person for whom a provider has issued the token. Undefined for unknown tokens. */
export const personOf = (world: World, token: unknown): OutsidePerson | undefined =>
  peopleIn(world).get(String(token));

/** Like `personOf`, but the token works only once, as authorization codes must. */
export const takePerson = (world: World, token: unknown): OutsidePerson | undefined => {
  const person = personOf(world, token);
  peopleIn(world).delete(String(token));
  return person;
};
