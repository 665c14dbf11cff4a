// Finds users and experts of the simulated community.

import { allAccounts } from '../account/accounts';
import { headPathOf } from '../account/profileServices';
import { RejectedRequestError } from '../account/RejectedRequestError';
import type { World } from '../core/service';
import { type Expert, experts } from './experts';
import { userRoleOf } from './rights';

/** Finds a user or expert by id. */
export const personOf = (world: World, userId: unknown): Expert => {
  const foundPerson = [...experts, ...allAccounts(world)].find((person) => person.userId === userId);
  if (!foundPerson) throw new RejectedRequestError(-1, 'unknown person');
  return foundPerson;
};

/** Experts are the demo's authors, who can't sign in, and users with this role. */
export const isExpert = (world: World, userId: string) =>
  experts.some((expert) => expert.userId === userId) || userRoleOf(world, userId).isExpert === true;

/** Author fields in responses. */
export const personToWire = (world: World, userId: string) => {
  const hasDrawnAvatar = experts.some((expert) => expert.userId === userId);
  const head_path = hasDrawnAvatar ? `people/${userId}.svg` : headPathOf(world, userId);
  return {
    // Closed accounts have no nickname.
    nickname: [...experts, ...allAccounts(world)].find((person) => person.userId === userId)?.nickname ?? '',
    ...(head_path && { head_path }),
    is_kol: isExpert(world, userId),
  };
};
