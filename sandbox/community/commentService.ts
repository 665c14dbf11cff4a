// Simulates the service for comments.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { ok } from '../core/envelope';
import { servicesFor } from '../core/service';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  type RequestContext,
} from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { checkDeleting, stopAuthor } from './deleting';
import { checkWriting } from './limits';
import { commentsOn, commentToWire, findComment, setLike } from './reactions';
import { keyOf } from './records';
import { findTarget } from './targets';
import { createText, writeOnce } from './writing';

const listComments = (context: PublicRequestContext) => {
  const { obj_id, obj_type, page, page_size } = context.query;
  const { type, id } = findTarget(context, obj_type, obj_id);
  const comments = commentsOn(communityOf(context), keyOf(type, id));
  // Pages count from 1: page 2 with a size of 20 starts at index 20. Past the last page the list
  // is empty, but `total` still counts all comments.
  const start = (Number(page) - 1) * Number(page_size);
  return {
    list: comments.slice(start, start + Number(page_size)).map((comment) => commentToWire(context, comment)),
    total: comments.length,
  };
};

/**
 * Storing the comment comes after all the checks, so a rejected request leaves no comment behind.
 */
const writeComment = (context: RequestContext) =>
  writeOnce(context, 'comment', () => {
    const { obj_id, obj_type, content, reply_comment_id } = context.body;
    const { type, id, isClosed } = findTarget(context, obj_type, obj_id);
    const community = communityOf(context);
    // The same key that `listComments` looks up. It includes the type, so the id alone doesn't
    // decide where a comment belongs.
    const on = keyOf(type, id);
    const text = createText(context, content);
    // Closing a target only stops new comments: `listComments` doesn't look at this flag.
    if (isClosed) throw new RejectedRequestError(40300923, 'nobody may comment on this');
    if (!text.content) throw new RejectedRequestError(-1, 'there is nothing to say');
    checkWriting(context, text.content);
    const parent = reply_comment_id === undefined ? undefined : findComment(community, reply_comment_id);
    // `replyTo` stays undefined for a comment that answers no other.
    const comment = { ...text, on, replyTo: parent?.id };
    community.comments.push(comment);
    return commentToWire(context, comment);
  });

/**
 * The comment must be found first, because its author decides whether the user may delete it.
 * `checkDeleting` has to run before the list changes.
 */
const deleteComment = (context: RequestContext) => {
  const community = communityOf(context);
  const comment = findComment(community, context.query.comment_id);
  checkDeleting(context, comment.userId);
  // Removes just this object; replies to it stay in the list. The array is replaced, not changed
  // in place, so other code must read `community.comments` anew.
  community.comments = community.comments.filter((other) => other !== comment);
  // Also penalizes the author if the moderator has requested it.
  stopAuthor(context, comment.userId);
  return {};
};

const changeLike = (isLiked: boolean) => (context: RequestContext) => {
  // DELETE requests have no body.
  const { comment_id } = isLiked ? context.body : context.query;
  const community = communityOf(context);
  // Likes of comments go through the same `setLike` as those of feed entries; the type in the key
  // tells them apart.
  setLike(community, keyOf('COMMENT', findComment(community, comment_id).id), context.userId, isLiked);
  return {};
};

export const commentServices = servicesFor({
  kolCApi: (app, world) => {
    // Reading works without signing in, while writing, deleting and liking need an account.
    app.get('/comment_list', optionalAuthRoute(world, listComments));
    app.post('/comment', authenticatedRoute(world, writeComment));
    app.delete('/comment', authenticatedRoute(world, deleteComment));
    app.post('/comment_like', authenticatedRoute(world, changeLike(true)));
    app.delete('/comment_like', authenticatedRoute(world, changeLike(false)));
  },
  kolPApi: (app) => {
    // Not a real translation: marks the text with the target language.
    app.post<{ Body: { target: string; content: string } }>('/translation', ({ body }) =>
      ok({ data: `[${body.target}] ${body.content}` }),
    );
  },
});
