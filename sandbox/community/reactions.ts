// Simulates likes and comments.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { communityOf } from './community';
import { personToWire } from './people';
import { type Community, type CommunityContext, type CommunityText, keyOf } from './records';

/** Adds or removes a like. Repeated likes count once. `key`: the liked text, from `keyOf`. */
export const setLike = ({ likes }: Community, key: string, userId: string, isLiked: boolean) => {
  const userIds = likes.get(key) ?? new Set();
  if (isLiked) userIds.add(userId);
  else userIds.delete(userId);
  likes.set(key, userIds);
};

/**
 * `userId`: the reader, if signed in. `assumedLikes`: likes from before the sandbox started, which have no users (`earlierLikes` of
 * comments).
 */
export const likesOf = ({ likes }: Community, key: string, userId?: string, assumedLikes = 0) => {
  const userIds = likes.get(key);
  return {
    isLiked: userId !== undefined && userIds?.has(userId) === true,
    count: assumedLikes + (userIds?.size ?? 0),
  };
};

export const commentsOn = ({ comments }: Community, key: string) =>
  comments.filter(({ on }) => on === key).toSorted((a, b) => b.time - a.time);

/** Response for texts that have been deleted. */
export const alreadyDeletedError = () => new RejectedRequestError(50001300, 'already deleted');

export const findComment = ({ comments }: Community, id: unknown) => {
  const comment = comments.find((candidate) => candidate.id === id);
  if (!comment) throw alreadyDeletedError();
  return comment;
};

/** Response fields that all texts share. */
export const textToWire = (
  { world }: Pick<CommunityContext, 'world'>,
  { userId, content, time }: Pick<CommunityText, 'userId' | 'content' | 'time'>,
) => ({ user_id: userId, ...personToWire(world, userId), content, create_time: time });

/** `context.userId` is the reader, `comment.userId` the author. */
export const commentToWire = (
  context: CommunityContext & { userId?: string },
  comment: Community['comments'][number],
) => {
  const community = communityOf(context);
  const { id, earlierLikes, replyTo } = comment;
  const { isLiked, count } = likesOf(community, keyOf('COMMENT', id), context.userId, earlierLikes);
  const parent = community.comments.find((other) => other.id === replyTo);
  return {
    comment_id: id,
    ...textToWire(context, comment),
    is_like: isLiked,
    like_count: count,
    ...(parent && {
      reply_to: {
        comment_id: parent.id,
        nickname: personToWire(context.world, parent.userId).nickname,
      },
    }),
  };
};
