import { Refusal } from '../account/Refusal';
import { day, minute } from '../core/spans';
import { totalsOf } from '../exchange/balances/worth';
import type { Asked } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';
import { restrictionsOf } from './rights';

const most = { perMinute: 5, perDay: 50 };

const promises = /guaranteed (profit|return)s?/i;
const waysOut = /\b(t\.me|wa\.me)\/|telegram:/i;

/** Refuses who may not write now, and what may not be written. */
export const checkWriting = (asked: Asked, text: string, length = 500) => {
  const { world, exchange, userId } = asked;
  const { isBanned, isFrozen } = restrictionsOf(world, userId);
  if (isBanned) throw new Refusal(40300922, 'banned');
  if (isFrozen) throw new Refusal(40300923, 'frozen');
  if (totalsOf(exchange, userId).all <= 0n) throw new Refusal(40300921, 'only who has money here may write');
  if (text.length > length) throw new Refusal(40300924, `at most ${length} characters`);
  if (promises.test(text)) throw new Refusal(40300926, 'forbidden words');
  if (waysOut.test(text)) throw new Refusal(40300927, 'forbidden words');

  const { posts, botPosts, comments } = communityOf(asked);
  const now = exchange.events.now();
  const since = (span: number) =>
    [...posts, ...botPosts, ...comments].filter(
      (written) => written.userId === userId && now - written.time < span,
    ).length;
  if (since(minute) >= most.perMinute) throw new Refusal(40300920, 'too many within a minute');
  if (since(day) >= most.perDay) throw new Refusal(40300925, 'too many within a day');
};
