import { Refusal } from '../account/Refusal';
import { communityOf } from './community';
import { personToWire } from './people';
import { type Community, keyOf, type Place, type Written } from './records';

/** Notes or takes back a user's like. Liking the same twice still counts once. */
export const like = ({ likes }: Community, key: string, userId: string, isLiked: boolean) => {
  const who = likes.get(key) ?? new Set();
  if (isLiked) who.add(userId);
  else who.delete(userId);
  likes.set(key, who);
};

export const likesOf = ({ likes }: Community, key: string, userId?: string, earlier = 0) => {
  const who = likes.get(key);
  return { isLiked: userId !== undefined && who?.has(userId) === true, count: earlier + (who?.size ?? 0) };
};

export const commentsOn = ({ comments }: Community, key: string) =>
  comments.filter(({ on }) => on === key).toSorted((a, b) => b.time - a.time);

/** The refusal for whoever still sees a text that is gone. */
export const deleted = () => new Refusal(50001300, 'already deleted');

export const findComment = ({ comments }: Community, id: unknown) => {
  const comment = comments.find((written) => written.id === id);
  if (!comment) throw deleted();
  return comment;
};

/** What all that people write has in common. */
export const writtenToWire = (
  { world }: Pick<Place, 'world'>,
  { userId, content, time }: Pick<Written, 'userId' | 'content' | 'time'>,
) => ({ user_id: userId, ...personToWire(world, userId), content, create_time: time });

export const commentToWire = (place: Place & { userId?: string }, comment: Community['comments'][number]) => {
  const community = communityOf(place);
  const { id, earlierLikes, replyTo } = comment;
  const { isLiked, count } = likesOf(community, keyOf('COMMENT', id), place.userId, earlierLikes);
  const answered = community.comments.find((other) => other.id === replyTo);
  return {
    comment_id: id,
    ...writtenToWire(place, comment),
    is_like: isLiked,
    like_count: count,
    ...(answered && {
      reply_to: {
        comment_id: answered.id,
        nickname: personToWire(place.world, answered.userId).nickname,
      },
    }),
  };
};
