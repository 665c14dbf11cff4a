// Simulates the feed of a published bot.

import type { Holding } from '../exchange/bots/bot';
import { formatMoney } from '../exchange/money';
import type { PublicRequestContext } from '../exchange/services/authenticatedRoute';
import { maskUserId, publishedToWire } from '../exchange/services/published/publishedRecord';
import { communityOf } from './community';
import { personToWire } from './people';
import { alreadyDeletedError, commentsOn, commentToWire, likesOf, textToWire } from './reactions';
import { type BotPost, keyOf } from './records';

/** Maximum number of comments included with a feed entry. */
const maxComments = 3;

/** Feed entry of a published bot: an action, a post, or both. */
interface Entry {
  id: string;
  time: number;
  userId: string;
  /** Likes that the demo's posts have from the start. */
  earlierLikes?: number;
  /** Copiers stay anonymous. */
  isCopier?: boolean;
  botAction?: { action: string; investment_amount: string };
  botPost?: BotPost;
}

const isPostOf = ({ botId, leaderId }: BotPost, bot: Holding) => botId === bot.id || leaderId === bot.userId;

/** Actions of the bot's leader and its copiers. */
const actionsOf = ({ exchange }: PublicRequestContext, bot: Holding): Entry[] => {
  const { id, createTime, closeTime, history, userId, share } = bot;
  const createEntry = (action: string, time: number, amount: string): Entry => ({
    id: `${id}-${action}-${time}`,
    userId,
    time,
    botAction: { action, investment_amount: amount },
  });
  const deposits = history.transfers.filter(
    ({ type, direction, status }) => type === 'investment' && direction === 'in' && status === 'success',
  );
  return [
    // Despite its name, the action is the publication of the bot.
    createEntry('create', share?.listedTime ?? createTime, formatMoney(history.invested[0]?.amount ?? 0n)),
    ...deposits.map(({ create_time, amount, transfer_id }) => ({
      ...createEntry('invest_in', create_time, amount),
      // Several transfers can have the same time.
      id: `${id}-invest_in-${transfer_id}`,
    })),
    ...exchange.holdings.followersOf(id).map((copy) => ({
      ...createEntry('open', copy.createTime, formatMoney(copy.history.invested[0]?.amount ?? 0n)),
      id: `${id}-open-${copy.id}`,
      userId: copy.userId,
      isCopier: true,
    })),
    ...(closeTime ? [createEntry('close', closeTime, '0')] : []),
  ];
};

/** Feed entries of a bot, the newest first. A post that explains an action is part of its entry. */
export const entriesBelow = (context: PublicRequestContext, bot: Holding): Entry[] => {
  const { botPosts, removed } = communityOf(context);
  const postsBelowBot = botPosts.filter((post) => isPostOf(post, bot));
  return [
    ...actionsOf(context, bot).map((entry) => ({
      ...entry,
      // The leader's explanation of this action, if there is one.
      botPost: postsBelowBot.find(({ actionId }) => actionId === entry.id),
    })),
    ...postsBelowBot
      .filter(({ actionId }) => !actionId)
      .map((post): Entry => {
        const { id, time, userId, earlierLikes } = post;
        return { id, time, userId, earlierLikes, botPost: post };
      }),
  ]
    .filter(({ id }) => !removed.has(id))
    .toSorted((a, b) => b.time - a.time);
};

const findBot = (context: PublicRequestContext, feedId: string): Holding | undefined => {
  const { holdings } = context.exchange;
  const post = communityOf(context).botPosts.find(({ id }) => id === feedId);
  if (post?.leaderId) return holdings.of(post.leaderId).find(({ share }) => share);
  // The id of an action starts with that of the bot: see `actionsOf`.
  return holdings.sharedBy(post ? post.botId : feedId.split('-', 1)[0]);
};

/** Finds an entry and its bot. */
export const findEntry = (context: PublicRequestContext, feedId: unknown) => {
  const bot = findBot(context, String(feedId));
  const entry = bot && entriesBelow(context, bot).find(({ id }) => id === feedId);
  if (!entry) throw alreadyDeletedError();
  return { bot, entry };
};

export const entryToWire = (
  context: PublicRequestContext,
  bot: Holding,
  entry: Entry,
  /** Includes the latest comments. */
  hasComments = false,
) => {
  const { id, time, userId, isCopier, botAction, botPost, earlierLikes } = entry;
  const community = communityOf(context);
  const key = keyOf('ORDER_FEED', id);
  const { isLiked, count } = likesOf(community, key, context.userId, earlierLikes);
  const comments = commentsOn(community, key);
  return {
    feed_id: id,
    obj_type: 'ORDER_FEED',
    ...(isCopier
      ? { user_id: maskUserId(userId) }
      : { user_id: userId, ...personToWire(context.world, userId) }),
    create_time: time,
    ...(botAction && { ...botAction, investment_token: bot.pair.quote }),
    ...(botPost && { content: textToWire(context, botPost).content, images: botPost.images ?? [] }),
    bot_name: bot.names.bot_name,
    is_like: isLiked,
    like_count: count,
    comment_count: comments.length,
    comment_status: 'enable',
    ...(hasComments && {
      comment_list: comments.slice(0, maxComments).map((comment) => commentToWire(context, comment)),
    }),
    trading_bot_data: publishedToWire(context, bot),
  };
};
