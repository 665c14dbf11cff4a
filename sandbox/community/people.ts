import { allAccounts } from '../account/accounts';
import { Refusal } from '../account/Refusal';
import type { World } from '../core/service';
import { headPathOf } from '../user/securityService';
import { type Expert, experts } from './experts';
import { restrictionsOf } from './rights';

/** Anybody who has a page in the community. */
export const personOf = (world: World, userId: unknown): Expert => {
  const known = [...experts, ...allAccounts(world)].find((person) => person.userId === userId);
  if (!known) throw new Refusal(-1, 'unknown person');
  return known;
};

export const isExpert = (world: World, userId: string) =>
  experts.some((expert) => expert.userId === userId) || restrictionsOf(world, userId).isExpert === true;

/** How a person stands beside what they have written. */
export const personToWire = (world: World, userId: string) => {
  const isDrawn = experts.some((expert) => expert.userId === userId);
  const head_path = isDrawn ? `people/${userId}.svg` : headPathOf(world, userId);
  return {
    // Whoever has closed their account has left only their words.
    nickname: [...experts, ...allAccounts(world)].find((known) => known.userId === userId)?.nickname ?? '',
    ...(head_path && { head_path }),
    is_kol: isExpert(world, userId),
  };
};
