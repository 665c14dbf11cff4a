// Finds the simulated texts that users like or comment on.

import type { PublicRequestContext } from '../exchange/services/authenticatedRoute';
import { findEntry } from './botPosts';
import { communityOf } from './community';
import { alreadyDeletedError } from './reactions';
import type { TargetType } from './records';
import { publishedSignals } from './signals';

interface Target {
  type: TargetType;
  id: string;
  author: string;
  /** Comments are disabled. */
  isClosed?: boolean;
}

/** Finds the target of a like, comment or deletion: a post, a signal, or a bot's feed entry. */
export const findTarget = (context: PublicRequestContext, type: unknown, targetId: unknown): Target => {
  const id = String(targetId);
  // "COMMUNITY_CONTENT" stands for posts and signals.
  if (type !== 'COMMUNITY_CONTENT')
    return { type: 'ORDER_FEED', id, author: findEntry(context, id).entry.userId };
  const content =
    communityOf(context).posts.find((post) => post.id === id) ??
    publishedSignals(context).find((signal) => signal.id === id);
  if (!content) throw alreadyDeletedError();
  return { type, id, author: content.userId, isClosed: 'isClosed' in content && content.isClosed === true };
};
