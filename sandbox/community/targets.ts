import type { Question } from '../exchange/services/authenticatedRoute';
import { findEntry } from './botPosts';
import { communityOf } from './community';
import { deleted } from './reactions';
import type { TargetType } from './records';
import { toldSignals } from './signals';

interface Target {
  type: TargetType;
  id: string;
  author: string;
  /** Nobody may comment on it. */
  isClosed?: boolean;
}

/** What somebody likes, comments on or deletes: a post or a signal, or what stands below a bot. */
export const findTarget = (asked: Question, type: unknown, wanted: unknown): Target => {
  const id = String(wanted);
  if (type !== 'COMMUNITY_CONTENT')
    return { type: 'ORDER_FEED', id, author: findEntry(asked, id).entry.userId };
  const content =
    communityOf(asked).posts.find((post) => post.id === id) ??
    toldSignals(asked).find((signal) => signal.id === id);
  if (!content) throw deleted();
  return { type, id, author: content.userId, isClosed: 'isClosed' in content && content.isClosed === true };
};
