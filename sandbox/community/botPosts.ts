import type { Holding } from '../exchange/bots/bot';
import { textOf } from '../exchange/money';
import type { Question } from '../exchange/services/authenticatedRoute';
import { masked, publishedToWire } from '../exchange/services/published/publishedService';
import { communityOf } from './community';
import { personToWire } from './people';
import { commentsOn, commentToWire, deleted, likesOf, writtenToWire } from './reactions';
import { type BotPost, keyOf } from './records';

/** So many comments come along with what they are about. */
const firstComments = 3;

/** What stands below a published bot: what was done with it, what was said, or both. */
interface Entry {
  id: string;
  time: number;
  userId: string;
  earlierLikes?: number;
  /** Who copies a bot is named to nobody. */
  isCopier?: boolean;
  done?: { action: string; investment_amount: string };
  said?: BotPost;
}

const isBelow = ({ below }: BotPost, { id, userId }: Holding) => below === id || below === userId;

/** What was done with a bot, by its leader and by those who copy it. */
const actionsOf = ({ exchange }: Question, bot: Holding): Entry[] => {
  const { id, createTime, closeTime, history, userId } = bot;
  const entry = (action: string, time: number, amount: string): Entry => ({
    id: `${id}-${action}-${time}`,
    userId,
    time,
    done: { action, investment_amount: amount },
  });
  const added = history.transfers.filter(
    ({ type, direction, status }) => type === 'investment' && direction === 'in' && status === 'success',
  );
  return [
    entry('create', createTime, textOf(history.invested[0]?.amount ?? 0n)),
    ...added.map(({ create_time, amount, transfer_id }) => ({
      ...entry('invest_in', create_time, amount),
      // Some are made at the same moment.
      id: `${id}-invest_in-${transfer_id}`,
    })),
    ...exchange.holdings.followersOf(id).map((copy) => ({
      ...entry('open', copy.createTime, textOf(copy.history.invested[0]?.amount ?? 0n)),
      id: `${id}-open-${copy.id}`,
      userId: copy.userId,
      isCopier: true,
    })),
    ...(closeTime ? [entry('close', closeTime, '0')] : []),
  ];
};

/** All that stands below a bot, the newest first. A leader's word stands with the action that it explains. */
export const entriesBelow = (asked: Question, bot: Holding): Entry[] => {
  const { botPosts, removed } = communityOf(asked);
  const said = botPosts.filter((post) => isBelow(post, bot));
  return [
    ...actionsOf(asked, bot).map((entry) => ({
      ...entry,
      said: said.find(({ about }) => about === entry.id),
    })),
    ...said
      .filter(({ about }) => !about)
      .map((post): Entry => {
        const { id, time, userId, earlierLikes } = post;
        return { id, time, userId, earlierLikes, said: post };
      }),
  ]
    .filter(({ id }) => !removed.has(id))
    .toSorted((a, b) => b.time - a.time);
};

/** An entry and its bot, by the entry's id: an action's begins with that of the bot. */
export const findEntry = (asked: Question, feedId: unknown) => {
  const { botPosts } = communityOf(asked);
  const below = botPosts.find(({ id }) => id === feedId)?.below ?? String(feedId).split('-', 1)[0] ?? '';
  const { holdings } = asked.exchange;
  const bot = holdings.sharedBy(below) ?? holdings.of(below).find(({ share }) => share);
  const entry = bot && entriesBelow(asked, bot).find(({ id }) => id === feedId);
  if (!entry) throw deleted();
  return { bot, entry };
};

export const entryToWire = (asked: Question, bot: Holding, entry: Entry, hasComments = false) => {
  const { id, time, userId, isCopier, done, said, earlierLikes } = entry;
  const community = communityOf(asked);
  const key = keyOf('ORDER_FEED', id);
  const { isLiked, count } = likesOf(community, key, asked.userId, earlierLikes);
  const comments = commentsOn(community, key);
  return {
    feed_id: id,
    obj_type: 'ORDER_FEED',
    ...(isCopier ? { user_id: masked(userId) } : { user_id: userId, ...personToWire(asked.world, userId) }),
    create_time: time,
    ...(done && { ...done, investment_token: bot.pair.quote }),
    ...(said && { content: writtenToWire(asked, said).content, images: said.images ?? [] }),
    bot_name: bot.names.bot_name,
    is_like: isLiked,
    like_count: count,
    comment_count: comments.length,
    comment_status: 'enable',
    ...(hasComments && {
      comment_list: comments.slice(0, firstComments).map((comment) => commentToWire(asked, comment)),
    }),
    trading_bot_data: publishedToWire(asked, bot),
  };
};
