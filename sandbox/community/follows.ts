import { Refusal } from '../account/Refusal';
import type { Asked, Question } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { experts } from './experts';
import { personOf } from './people';

export const follows = (asked: Question, expertId: string): boolean =>
  asked.userId !== undefined && communityOf(asked).follows.get(asked.userId)?.has(expertId) === true;

/** How many followers an expert has beside the sandbox's own users. */
const earlierFollowers = (userId: string) =>
  /^\d/.test(userId) ? 0 : 90 + ((Number(userId.replace(/\D/g, '')) * 389) % 2400);

export const followerCountOf = (asked: Question, expertId: string): number =>
  earlierFollowers(expertId) +
  [...communityOf(asked).follows.values()].filter((followed) => followed.has(expertId)).length;

/** Whether a reader gets to see what an expert writes, or runs. */
export const isShown = (asked: Question, expertId: string, what: 'posts' | 'bots'): boolean => {
  if (asked.userId === expertId) return true;
  const publish_type = experts.find(({ userId }) => userId === expertId)?.publish_type;
  if (publish_type === 'postAndNotShowOrder') return what === 'posts';
  return publish_type === undefined || follows(asked, expertId);
};

export const follow = (asked: Asked) => {
  const { follows: all } = communityOf(asked);
  const { userId: expertId } = personOf(asked.world, asked.params.id);
  if (expertId === asked.userId) throw new Refusal(-1, 'nobody follows themselves');
  const own = all.get(asked.userId) ?? new Map();
  if (!own.has(expertId)) own.set(expertId, { post: true, signal: true, bot: true });
  all.set(asked.userId, own);
  return {};
};

export const unfollow = (asked: Asked) => {
  communityOf(asked)
    .follows.get(asked.userId)
    ?.delete(asked.params.id ?? '');
  return {};
};

const pushesOf = (asked: Asked, expertId: unknown) => {
  const pushes = communityOf(asked).follows.get(asked.userId)?.get(String(expertId));
  if (!pushes) throw new Refusal(-1, 'not followed');
  return pushes;
};
const pushesToWire = (pushes: Record<string, boolean>) => ({
  list: Object.entries(pushes).map(([type, push]) => ({ type, push })),
});

export const readPushes = (asked: Asked) => pushesToWire(pushesOf(asked, asked.query.kol_id));

export const changePush = (asked: Asked) => {
  const { kol_id, type, push } = asked.body;
  const pushes = pushesOf(asked, kol_id);
  pushes[String(type)] = push === true;
  return pushesToWire(pushes);
};
