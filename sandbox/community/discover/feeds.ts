// Simulates the feeds of published bots.

import { gridBonusLink } from '../../app/webService';
import type { Holding } from '../../exchange/bots/bot';
import type { PublicRequestContext } from '../../exchange/services/authenticatedRoute';
import { publishedToWire } from '../../exchange/services/published/publishedRecord';
import { type Ranked, rankedBots, rankOf } from '../../exchange/services/published/rankingService';
import { entriesBelow, entryToWire } from '../botPosts';
import { experts } from '../experts';
import { canSeeContentOf, followerCountOf, follows } from '../follows';
import { imageUrlFor } from '../past/writePast';
import { personToWire } from '../people';

/**
 * Entry of a feed on the home page, computed only when its page is requested. Not to be confused with the entries below a bot
 * (`entriesBelow`), which are actions and posts about it.
 */
export type FeedEntry = () => { type: string; data: unknown };

const namesOf = ({ world }: PublicRequestContext, userId: string) => {
  const { nickname, head_path } = personToWire(world, userId);
  return { nickname, ...(head_path && { head_path }) };
};

/** Published bot with all data of its card in the app, such as its return (`rota`). */
const rankedToWire = (context: PublicRequestContext, { bot, isFutures, row }: Ranked) => ({
  ...publishedToWire(context, bot),
  ...namesOf(context, bot.userId),
  base: row.base,
  quote: row.quote,
  trade_type: isFutures ? 'futures' : 'spot',
  leverage: row.leverage,
  trend: row.trend,
  rota: row.rota,
});
/** The same, for callers without the bot's ranking data. */
export const botCardToWire = (context: PublicRequestContext, bot: Holding) =>
  rankedToWire(context, rankOf(context, bot));

/** Actions and posts of a bot. Each entry includes the bot's data, as the app lists several bots together. */
export const newsOf = (context: PublicRequestContext, bot: Holding, limit = Infinity) =>
  entriesBelow(context, bot)
    .slice(0, limit)
    .map((botEntry) => ({
      ...entryToWire(context, bot, botEntry),
      trading_bot_data: botCardToWire(context, bot),
    }));

const showBot =
  (context: PublicRequestContext) =>
  (ranked: Ranked): FeedEntry =>
  () => ({ type: 'trading_bot', data: rankedToWire(context, ranked) });

/** Posts below bots, the newest first. */
const postsBelow = (context: PublicRequestContext, bots: readonly Ranked[]): FeedEntry[] =>
  bots
    .flatMap(({ bot }) =>
      entriesBelow(context, bot)
        // Actions without a post are left out.
        .filter(({ botPost }) => botPost)
        .map((botEntry) => ({ bot, botEntry })),
    )
    .toSorted((a, b) => b.botEntry.time - a.botEntry.time)
    .map(({ bot, botEntry }) => () => ({
      type: 'trading_bot_feed',
      data: { ...entryToWire(context, bot, botEntry), trading_bot_data: botCardToWire(context, bot) },
    }));

const showExperts = (context: PublicRequestContext): FeedEntry[] =>
  experts
    .filter(({ introduction }) => introduction)
    .map(({ userId, introduction = '' }) => () => {
      const follow_num = followerCountOf(context, userId);
      return {
        type: 'kol_info',
        data: { user_id: userId, ...namesOf(context, userId), introduction, follow_num },
      };
    });

/** An offer's `url` is a web address or a page of the app. */
const offersIn = ({ origin }: PublicRequestContext) => {
  const imageUrl = (name: string) => imageUrlFor(origin, `offer-${name}`);
  return {
    live: {
      title: 'Mira Tides answers your questions about grids',
      content: 'Live on Friday',
      image: imageUrl('live'),
      url: `${origin}/webHost/live`,
      is_live: true,
    },
    firstGrid: {
      title: 'Your first futures grid is on us',
      content: 'We pay for it, and you keep what it gains.',
      image: imageUrl('grid'),
      url: gridBonusLink(origin),
    },
    savings: {
      title: 'Earn while you wait',
      content: 'Savings pay every hour.',
      image: imageUrl('earn'),
      url: 'ARBITRAGE?screen=fm_arbitrage',
    },
    ranking: {
      title: 'Who has gained most?',
      content: 'The ranking tells, after all fees.',
      image: imageUrl('copy'),
      url: 'BotRankPage',
    },
  };
};

/** Presents the first bot as the one that is copied most, so `bots` must be sorted by copies. */
const showSpecial = (context: PublicRequestContext, [mostCopied]: readonly Ranked[]): FeedEntry[] =>
  mostCopied
    ? [
        () => ({
          type: 'special',
          data: {
            title: 'Copied most',
            content: 'What others trust with their money.',
            image: imageUrlFor(context.origin, 'offer-copy'),
            trading_bot_data: rankedToWire(context, mostCopied),
          },
        }),
      ]
    : [];

/** Inserts one of the others after each `interval` main entries. The remaining others follow at the end. */
const interleave = (
  main: readonly FeedEntry[],
  others: readonly FeedEntry[],
  interval: number,
): FeedEntry[] => {
  const remaining = [...others];
  return [
    ...main.flatMap((entry, i) => [entry, ...((i + 1) % interval ? [] : remaining.splice(0, 1))]),
    ...remaining,
  ];
};

const byCopies = (a: Ranked, b: Ranked) => b.copies - a.copies || b.percent - a.percent;
/** Moves bots that moderators have pinned to the front. */
const movePinnedFirst = (isPinned: (ranked: Ranked) => boolean | undefined, bots: readonly Ranked[]) => [
  ...bots.filter(isPinned),
  ...bots.filter((ranked) => !isPinned(ranked)),
];

/** Home page feeds by tab. Bots are in the order of `botsFor`, by highest return, unless they are sorted here. */
export const feeds: Record<string, (context: PublicRequestContext) => FeedEntry[]> = {
  beginner: (context) => {
    const { savings, ranking, firstGrid } = offersIn(context);
    const spotBots = botsFor(context).filter(({ isFutures }) => !isFutures);
    const offers: FeedEntry[] = [
      ...showSpecial(context, spotBots.toSorted(byCopies)),
      () => ({ type: 'activity', data: firstGrid }),
      () => ({ type: 'activity_list', data: [savings, ranking] }),
    ];
    return interleave(spotBots.map(showBot(context)), offers, 2);
  },
  hot: (context) => {
    const { live, savings, ranking } = offersIn(context);
    const bots = movePinnedFirst(({ bot }) => bot.share?.isOnTop, botsFor(context).toSorted(byCopies));
    const others: FeedEntry[] = [
      () => ({ type: 'activity', data: live }),
      ...postsBelow(context, bots),
      () => ({ type: 'activity_list', data: [ranking, savings] }),
    ];
    return interleave(bots.map(showBot(context)), others, 2);
  },
  kol: (context) => {
    const bots = movePinnedFirst(({ bot }) => bot.share?.isPinnedForExperts, botsFor(context));
    const postsAndExperts = interleave(postsBelow(context, bots), showExperts(context), 2);
    return interleave(bots.map(showBot(context)), postsAndExperts, 1);
  },
  subscribed: (context) => {
    const bots = botsFor(context).filter(({ bot }) => follows(context, bot.userId));
    return interleave(bots.map(showBot(context)), postsBelow(context, bots), 1);
  },
};

/** Running bots that the user may see, by highest return. Those made for copying are visible to all users. */
const botsFor = (context: PublicRequestContext) =>
  rankedBots(context).filter(
    ({ bot }) => bot.kind.type === 'copy_bot' || canSeeContentOf(context, bot.userId, 'bots'),
  );
