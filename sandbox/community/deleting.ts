// Simulates how authors and moderators delete texts.

import { RejectedRequestError } from '../account/RejectedRequestError';
import type { RequestContext } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { changeUserRole, hasRight } from './rights';

/** Users can delete their own texts, and moderators those of others. Some moderators can also stop the author. */
export const checkDeleting = ({ world, userId, query }: RequestContext, author: string) => {
  const penalizesAuthor = query.del_user_comment === 'true' || query.frozen_comment === 'true';
  const isAllowed =
    author === userId
      ? !penalizesAuthor
      : hasRight(world, userId, 'feed_delete') &&
        (!penalizesAuthor || hasRight(world, userId, 'feed_delete_for_ban_user'));
  if (!isAllowed) throw new RejectedRequestError(403, 'not allowed');
};

/** If requested, deletes all comments of the author or stops the author from writing. */
export const stopAuthor = (context: RequestContext, author: string) => {
  const { del_user_comment, frozen_comment } = context.query;
  const community = communityOf(context);
  if (del_user_comment === 'true')
    community.comments = community.comments.filter((comment) => comment.userId !== author);
  if (frozen_comment === 'true') changeUserRole(context.world, author, { isFrozen: true });
};
