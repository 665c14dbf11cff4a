import { Refusal } from '../account/Refusal';
import { ok } from '../core/envelope';
import { servicesFor } from '../core/service';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { checkDeleting, stopAuthor } from './deleting';
import { checkWriting } from './limits';
import { commentsOn, commentToWire, findComment, like } from './reactions';
import { keyOf } from './records';
import { findTarget } from './targets';
import { sign, writeOnce } from './writing';

const list = (asked: Question) => {
  const { obj_id, obj_type, page, page_size } = asked.query;
  const { type, id } = findTarget(asked, obj_type, obj_id);
  const comments = commentsOn(communityOf(asked), keyOf(type, id));
  const start = (Number(page) - 1) * Number(page_size);
  return {
    list: comments.slice(start, start + Number(page_size)).map((comment) => commentToWire(asked, comment)),
    total: comments.length,
  };
};

const write = (asked: Asked) =>
  writeOnce(asked, 'comment', () => {
    const { obj_id, obj_type, content, reply_comment_id } = asked.body;
    const { type, id, isClosed } = findTarget(asked, obj_type, obj_id);
    const community = communityOf(asked);
    const on = keyOf(type, id);
    const written = sign(asked, content);
    if (isClosed) throw new Refusal(40300923, 'nobody may comment on this');
    if (!written.content) throw new Refusal(-1, 'there is nothing to say');
    checkWriting(asked, written.content);
    const answered = reply_comment_id === undefined ? undefined : findComment(community, reply_comment_id);
    const comment = { ...written, on, replyTo: answered?.id };
    community.comments.push(comment);
    return commentToWire(asked, comment);
  });

const remove = (asked: Asked) => {
  const community = communityOf(asked);
  const comment = findComment(community, asked.query.comment_id);
  checkDeleting(asked, comment.userId);
  community.comments = community.comments.filter((other) => other !== comment);
  stopAuthor(asked, comment.userId);
  return {};
};

const likeIt = (isLiked: boolean) => (asked: Asked) => {
  const { comment_id } = isLiked ? asked.body : asked.query;
  const community = communityOf(asked);
  like(community, keyOf('COMMENT', findComment(community, comment_id).id), asked.userId, isLiked);
  return {};
};

export const commentServices = servicesFor({
  kolCApi: (app, world) => {
    app.get('/comment_list', optionalAuthRoute(world, list));
    app.post('/comment', authenticatedRoute(world, write));
    app.delete('/comment', authenticatedRoute(world, remove));
    app.post('/comment_like', authenticatedRoute(world, likeIt(true)));
    app.delete('/comment_like', authenticatedRoute(world, likeIt(false)));
  },
  kolPApi: (app) => {
    // Nobody translates here: the text comes back with the name of its new language.
    app.post<{ Body: { target: string; content: string } }>('/translation', ({ body }) =>
      ok({ data: `[${body.target}] ${body.content}` }),
    );
  },
});
