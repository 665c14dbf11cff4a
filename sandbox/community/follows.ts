import { RejectedRequestError } from '../account/RejectedRequestError';
import type { PublicRequestContext, RequestContext } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { experts } from './experts';
import { personOf } from './people';

export const follows = (context: PublicRequestContext, expertId: string): boolean =>
  context.userId !== undefined && communityOf(context).follows.get(context.userId)?.has(expertId) === true;

/** Assumed followers besides the sandbox accounts. */
const earlierFollowers = (userId: string) =>
  /^\d/.test(userId) ? 0 : 90 + ((Number(userId.replace(/\D/g, '')) * 389) % 2400);

export const followerCountOf = (context: PublicRequestContext, expertId: string): number =>
  earlierFollowers(expertId) +
  [...communityOf(context).follows.values()].filter((followed) => followed.has(expertId)).length;

/** Whether the user may see an expert's posts or bots. */
export const canSeeContentOf = (
  context: PublicRequestContext,
  expertId: string,
  what: 'posts' | 'bots',
): boolean => {
  if (context.userId === expertId) return true;
  const publish_type = experts.find(({ userId }) => userId === expertId)?.publish_type;
  if (publish_type === 'postAndNotShowOrder') return what === 'posts';
  return publish_type === undefined || follows(context, expertId);
};

export const follow = (context: RequestContext) => {
  const { follows: all } = communityOf(context);
  const { userId: expertId } = personOf(context.world, context.params.id);
  if (expertId === context.userId) throw new RejectedRequestError(-1, 'nobody follows themselves');
  const own = all.get(context.userId) ?? new Map();
  if (!own.has(expertId)) own.set(expertId, { post: true, signal: true, bot: true });
  all.set(context.userId, own);
  return {};
};

export const unfollow = (context: RequestContext) => {
  communityOf(context)
    .follows.get(context.userId)
    ?.delete(context.params.id ?? '');
  return {};
};

const pushesOf = (context: RequestContext, expertId: unknown) => {
  const pushes = communityOf(context).follows.get(context.userId)?.get(String(expertId));
  if (!pushes) throw new RejectedRequestError(-1, 'not followed');
  return pushes;
};
const pushesToWire = (pushes: Record<string, boolean>) => ({
  list: Object.entries(pushes).map(([type, push]) => ({ type, push })),
});

export const readPushes = (context: RequestContext) => pushesToWire(pushesOf(context, context.query.kol_id));

export const changePush = (context: RequestContext) => {
  const { kol_id, type, push } = context.body;
  const pushes = pushesOf(context, kol_id);
  pushes[String(type)] = push === true;
  return pushesToWire(pushes);
};
