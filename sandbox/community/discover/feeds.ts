import type { Holding } from '../../exchange/bots/bot';
import type { Question } from '../../exchange/services/authenticatedRoute';
import { publishedToWire } from '../../exchange/services/published/publishedService';
import { type Ranked, rankedBots, rankOf } from '../../exchange/services/published/rankingService';
import { entriesBelow, entryToWire } from '../botPosts';
import { experts } from '../experts';
import { followerCountOf, follows, isShown } from '../follows';
import { pictureUrl } from '../past/writePast';
import { personToWire } from '../people';

/** An entry of a feed, worked out when somebody gets to it. */
export type Shown = () => { type: string; data: unknown };

const namesOf = ({ world }: Question, userId: string) => {
  const { nickname, head_path } = personToWire(world, userId);
  return { nickname, ...(head_path && { head_path }) };
};

/** A published bot with how it has done, so that its card asks for nothing more. */
const rankedToWire = (asked: Question, { bot, isFutures, row }: Ranked) => ({
  ...publishedToWire(asked, bot),
  ...namesOf(asked, bot.userId),
  base: row.base,
  quote: row.quote,
  trade_type: isFutures ? 'futures' : 'spot',
  leverage: row.leverage,
  trend: row.trend,
  rota: row.rota,
});
export const listedToWire = (asked: Question, bot: Holding) => rankedToWire(asked, rankOf(asked, bot));

/** What has been done with a bot and said below it, as lists of several bots show it. */
export const newsOf = (asked: Question, bot: Holding, limit = Infinity) =>
  entriesBelow(asked, bot)
    .slice(0, limit)
    .map((entry) => ({ ...entryToWire(asked, bot, entry), trading_bot_data: listedToWire(asked, bot) }));

const showBot =
  (asked: Question) =>
  (ranked: Ranked): Shown =>
  () => ({ type: 'trading_bot', data: rankedToWire(asked, ranked) });

/** What leaders and others have written below bots, the newest first. */
const postsBelow = (asked: Question, bots: readonly Ranked[]): Shown[] =>
  bots
    .flatMap(({ bot }) =>
      entriesBelow(asked, bot)
        .filter(({ said }) => said)
        .map((entry) => ({ bot, entry })),
    )
    .toSorted((a, b) => b.entry.time - a.entry.time)
    .map(({ bot, entry }) => () => ({
      type: 'trading_bot_feed',
      data: { ...entryToWire(asked, bot, entry), trading_bot_data: listedToWire(asked, bot) },
    }));

const showExperts = (asked: Question): Shown[] =>
  experts
    .filter(({ introduction }) => introduction)
    .map(({ userId, introduction = '' }) => () => {
      const follow_num = followerCountOf(asked, userId);
      return {
        type: 'kol_info',
        data: { user_id: userId, ...namesOf(asked, userId), introduction, follow_num },
      };
    });

const offersIn = ({ origin }: Question) => {
  const picture = (name: string) => pictureUrl(origin, `offer-${name}`);
  return {
    live: {
      title: 'Mira Tides answers your questions about grids',
      content: 'Live on Friday',
      image: picture('live'),
      url: `${origin}/webHost/live`,
      is_live: true,
    },
    firstGrid: {
      title: 'Your first futures grid is on us',
      content: 'We pay for it, and you keep what it gains.',
      image: picture('grid'),
      url: `${origin}/webHost/grid-bonus`,
    },
    savings: {
      title: 'Earn while you wait',
      content: 'Savings pay every day.',
      image: picture('earn'),
      url: 'ARBITRAGE?screen=fm_arbitrage',
    },
    ranking: {
      title: 'Who has gained most?',
      content: 'The ranking tells, after all fees.',
      image: picture('copy'),
      url: 'BotRankPage',
    },
  };
};

const showSpecial = (asked: Question, [best]: readonly Ranked[]): Shown[] =>
  best
    ? [
        () => ({
          type: 'special',
          data: {
            title: 'Copied most',
            content: 'What others trust with their money.',
            image: pictureUrl(asked.origin, 'offer-copy'),
            trading_bot_data: rankedToWire(asked, best),
          },
        }),
      ]
    : [];

/** After so many entries of one list comes one of another. What is left of that stands at the end. */
const weave = (main: readonly Shown[], others: readonly Shown[], every: number): Shown[] => {
  const left = [...others];
  return [...main.flatMap((one, i) => [one, ...((i + 1) % every ? [] : left.splice(0, 1))]), ...left];
};

const byCopies = (a: Ranked, b: Ranked) => b.copies - a.copies || b.percent - a.percent;
const onTop = (isFirst: (ranked: Ranked) => boolean | undefined, bots: readonly Ranked[]) => [
  ...bots.filter(isFirst),
  ...bots.filter((ranked) => !isFirst(ranked)),
];

/** What strangers may see of others' bots, in the order of each tab. */
export const feeds: Record<string, (asked: Question) => Shown[]> = {
  beginner: (asked) => {
    const { savings, ranking, firstGrid } = offersIn(asked);
    const calm = botsFor(asked).filter(({ isFutures }) => !isFutures);
    const offers: Shown[] = [
      ...showSpecial(asked, calm.toSorted(byCopies)),
      () => ({ type: 'activity', data: firstGrid }),
      () => ({ type: 'activity_list', data: [savings, ranking] }),
    ];
    return weave(calm.map(showBot(asked)), offers, 2);
  },
  hot: (asked) => {
    const { live, savings, ranking } = offersIn(asked);
    const bots = onTop(({ bot }) => bot.share?.isOnTop, botsFor(asked).toSorted(byCopies));
    const others: Shown[] = [
      () => ({ type: 'activity', data: live }),
      ...postsBelow(asked, bots),
      () => ({ type: 'activity_list', data: [ranking, savings] }),
    ];
    return weave(bots.map(showBot(asked)), others, 2);
  },
  kol: (asked) => {
    const bots = onTop(({ bot }) => bot.share?.isForExperts, botsFor(asked));
    const said = weave(postsBelow(asked, bots), showExperts(asked), 2);
    return weave(bots.map(showBot(asked)), said, 1);
  },
  subscribed: (asked) => {
    const bots = botsFor(asked).filter(({ bot }) => follows(asked, bot.userId));
    return weave(bots.map(showBot(asked)), postsBelow(asked, bots), 1);
  },
};

/** What was made to be copied is open to all; of other bots, their owner decides. */
const botsFor = (asked: Question) =>
  rankedBots(asked).filter(({ bot }) => bot.kind.type === 'copy_bot' || isShown(asked, bot.userId, 'bots'));
