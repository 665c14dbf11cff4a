// Simulates how users follow experts.

import { RejectedRequestError } from '../account/RejectedRequestError';
import type { PublicRequestContext, RequestContext } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { experts } from './experts';
import { personOf } from './people';

export const follows = (context: PublicRequestContext, expertId: string): boolean =>
  context.userId !== undefined && communityOf(context).follows.get(context.userId)?.has(expertId) === true;

/** Assumed followers besides the sandbox accounts: an arbitrary number, which is always the same for an expert. */
const earlierFollowers = (userId: string) =>
  // Only the ids of sandbox accounts start with a digit.
  /^\d/.test(userId) ? 0 : 90 + ((Number(userId.replace(/\D/g, '')) * 389) % 2400);

export const followerCountOf = (context: PublicRequestContext, expertId: string): number =>
  earlierFollowers(expertId) +
  [...communityOf(context).follows.values()].filter((expertIds) => expertIds.has(expertId)).length;

/** Whether the user may see an expert's posts or bots. */
export const canSeeContentOf = (
  context: PublicRequestContext,
  expertId: string,
  contentType: 'posts' | 'bots',
): boolean => {
  if (context.userId === expertId) return true;
  const publish_type = experts.find(({ userId }) => userId === expertId)?.publish_type;
  // `postAndNotShowOrder` shows posts to everyone, and bots to nobody. `postAndShowOrder` shows both to followers only. Without a
  // type, everyone sees both.
  if (publish_type === 'postAndNotShowOrder') return contentType === 'posts';
  return publish_type === undefined || follows(context, expertId);
};

export const follow = (context: RequestContext) => {
  const { follows: followsByUser } = communityOf(context);
  const { userId: expertId } = personOf(context.world, context.params.id);
  if (expertId === context.userId) throw new RejectedRequestError(-1, 'nobody follows themselves');
  const ownFollows = followsByUser.get(context.userId) ?? new Map();
  // The user gets all notifications about the expert until `changePushSetting` turns them off.
  if (!ownFollows.has(expertId)) ownFollows.set(expertId, { post: true, signal: true, bot: true });
  followsByUser.set(context.userId, ownFollows);
  return {};
};

export const unfollow = (context: RequestContext) => {
  communityOf(context)
    .follows.get(context.userId)
    ?.delete(context.params.id ?? '');
  return {};
};

const pushSettingsOf = (context: RequestContext, expertId: unknown) => {
  const pushSettings = communityOf(context).follows.get(context.userId)?.get(String(expertId));
  if (!pushSettings) throw new RejectedRequestError(-1, 'not followed');
  return pushSettings;
};
const pushSettingsToWire = (pushSettings: Record<string, boolean>) => ({
  list: Object.entries(pushSettings).map(([type, push]) => ({ type, push })),
});

export const readPushSettings = (context: RequestContext) =>
  pushSettingsToWire(pushSettingsOf(context, context.query.kol_id));

export const changePushSetting = (context: RequestContext) => {
  const { kol_id, type, push } = context.body;
  const pushSettings = pushSettingsOf(context, kol_id);
  pushSettings[String(type)] = push === true;
  return pushSettingsToWire(pushSettings);
};
