// Simulates the records of invited users.

import { allAccounts } from '../../account/accounts';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { type ShareCode, findCode } from './shareCodes';

/** User who joined with a share code. */
export interface Invitation {
  userId: string;
  code: ShareCode;
  time: number;
  /** Only for demo users without an account. */
  nickname?: string;
}

/** By the id of the invited user. */
const invitationsIn = oncePerWorld(() => new Map<string, Invitation>());

export const invitationOf = (world: World, userId: string) => invitationsIn(world).get(userId);

/** Users invited by this user, the latest first. */
export const invitedBy = (world: World, userId: string): Invitation[] =>
  [...invitationsIn(world).values()]
    .filter(({ code }) => code.userId === userId)
    .toSorted((a, b) => b.time - a.time);

export const invite = (world: World, code: unknown, invitedUser: Omit<Invitation, 'code'>) => {
  const invitations = invitationsIn(world);
  const shareCode = findCode(world, code);
  if (!shareCode || shareCode.userId === invitedUser.userId)
    throw new RejectedRequestError(-99002, 'no such code');
  if (invitations.has(invitedUser.userId)) throw new RejectedRequestError(-20002, 'already bound');
  if (invitations.get(shareCode.userId)?.code.userId === invitedUser.userId)
    throw new RejectedRequestError(-30007, 'circle');
  invitations.set(invitedUser.userId, { ...invitedUser, code: shareCode });
};

/** Shortened name, for other users. */
export const maskedNameOf = (world: World, { userId, nickname }: Pick<Invitation, 'userId' | 'nickname'>) => {
  const name = nickname ?? allAccounts(world).find((account) => account.userId === userId)?.nickname ?? '';
  return name && `${[...name].slice(0, 2).join('')}***`;
};
