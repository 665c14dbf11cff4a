// Simulates the community's limits for texts.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { day, minute } from '../core/spans';
import { totalsOf } from '../exchange/balances/balanceValues';
import type { RequestContext } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { userRoleOf } from './rights';

/**
 * Decides whether a user may write a text, and throws at the first rule broken, with a separate
 * code for each. The author's role and balance are checked first, then the text, then how much the
 * author has written lately. Nothing is recorded here: a text counts only once it is among the
 * community's posts, bot posts or comments.
 */
const maxTexts = { perMinute: 5, perDay: 50 };

/**
 * Without the `g` flag, `test` keeps no position between calls, so these patterns can be shared.
 */
const profitPromises = /guaranteed (profit|return)s?/i;
const contactLinks = /\b(t\.me|wa\.me)\/|telegram:/i;

/** Rejects restricted authors, forbidden texts, and too many texts in a short time. `length`: maximum number of characters. */
export const checkWriting = (context: RequestContext, text: string, length = 500) => {
  const { world, exchange, userId } = context;
  const { isBanned, isFrozen } = userRoleOf(world, userId);
  if (isBanned) throw new RejectedRequestError(40300922, 'banned');
  if (isFrozen) throw new RejectedRequestError(40300923, 'frozen');
  if (totalsOf(exchange, userId).all <= 0n)
    throw new RejectedRequestError(40300921, 'only who has money here may write');
  if (text.length > length) throw new RejectedRequestError(40300924, `at most ${length} characters`);
  if (profitPromises.test(text)) throw new RejectedRequestError(40300926, 'forbidden words');
  if (contactLinks.test(text)) throw new RejectedRequestError(40300927, 'forbidden words');

  const { posts, botPosts, comments } = communityOf(context);
  const now = exchange.events.now();
  const countWithin = (duration: number) =>
    [...posts, ...botPosts, ...comments].filter(
      (earlierText) => earlierText.userId === userId && now - earlierText.time < duration,
    ).length;
  // With 4 texts in the last minute another one passes, with 5 it is rejected.
  if (countWithin(minute) >= maxTexts.perMinute)
    throw new RejectedRequestError(40300920, 'too many within a minute');
  if (countWithin(day) >= maxTexts.perDay) throw new RejectedRequestError(40300925, 'too many within a day');
};
