import { Refusal } from '../account/Refusal';
import type { Asked } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { changeStanding, may } from './rights';

/** Users delete what is their own, moderators what others have written; some of them may stop its author as well. */
export const checkDeleting = ({ world, userId, query }: Asked, author: string) => {
  const isStrict = query.del_user_comment === 'true' || query.frozen_comment === 'true';
  const isAllowed =
    author === userId
      ? !isStrict
      : may(world, userId, 'feed_delete') && (!isStrict || may(world, userId, 'feed_delete_for_ban_user'));
  if (!isAllowed) throw new Refusal(403, 'not allowed');
};

/** What a moderator may do beside deleting one text. */
export const stopAuthor = (asked: Asked, author: string) => {
  const { del_user_comment, frozen_comment } = asked.query;
  const community = communityOf(asked);
  if (del_user_comment === 'true')
    community.comments = community.comments.filter((comment) => comment.userId !== author);
  if (frozen_comment === 'true') changeStanding(asked.world, author, { isFrozen: true });
};
