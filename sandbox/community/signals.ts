// Simulates the trading signals of experts.

import { allAccounts } from '../account/accounts';
import { oncePerWorld } from '../core/oncePerWorld';
import { day, minute } from '../core/spans';
import { signalsBetween } from '../exchange/kinds/copy/signal';
import { formatMoney } from '../exchange/money';
import { communityOf } from './community';
import { isExpert, personToWire } from './people';
import { commentsOn, likesOf } from './reactions';
import { type Community, type CommunityContext, keyOf } from './records';

/** Experts who publish signals. `days` is the length of the history before the sandbox started. */
const signalAuthors = [
  { userId: 'leader5', base: 'SOL', days: 30 },
  { userId: 'leader1', base: 'BTC', days: 3 },
] as const;

interface Signal {
  id: string;
  userId: string;
  base: string;
  quote: string;
  /** Undefined for neutral futures grids. */
  trend?: 'long' | 'short';
  time: number;
  price: string;
  note: string;
  close?: { time: number; price: string; note: string };
}

const directions = ['long', 'short'] as const;

/** Orders of experts who have an account, with the notes that they wrote for their followers. */
const ordersWithNotes = ({ world, exchange: { holdings } }: CommunityContext): Signal[] =>
  allAccounts(world)
    .filter(({ userId }) => isExpert(world, userId))
    .flatMap(({ userId }) => holdings.of(userId))
    .flatMap(({ id, userId, pair, request, names, createTime, closeTime, history }) => {
      // Followers read the note that was sent with the order. The user can change the one in `names` later, for private use.
      const [note = '', closeNote = ''] = [request.note, names.close_note].map((text) => String(text ?? ''));
      const [first, last] = [history.trades[0], history.trades.at(-1)];
      if (!first || !last || !(note || closeNote)) return [];
      return [
        {
          id: `order${id}`,
          userId,
          base: pair.base,
          quote: pair.quote,
          trend: pair.base.endsWith('.PERP')
            ? directions.find((direction) => direction === request.trend)
            : 'long',
          time: createTime,
          price: formatMoney(first.price),
          note,
          ...(closeTime && {
            close: { time: closeTime, price: formatMoney(last.price), note: closeNote },
          }),
        },
      ];
    });

/** Signals of `signalAuthors`, calculated from market prices: purchases, each with the sale that follows it. */
const calculateSignals = (
  { exchange: { market } }: CommunityContext,
  firstDay: number,
  to: number,
): Signal[] =>
  signalAuthors.flatMap(({ userId, base, days }) => {
    const pair = market.find(`${base}/USDT`);
    const allSignals = pair ? signalsBetween(market, pair, firstDay - days * day, to) : [];
    return allSignals.flatMap(({ type, time, price }, i) => {
      if (type !== 'long' || !pair) return [];
      // Signals to buy and to sell alternate, so the next one closes this one.
      const closingSignal = allSignals[i + 1];
      return {
        id: `signal${base}${time}`,
        userId,
        base,
        quote: 'USDT',
        trend: 'long',
        time,
        price: price.toFixed(pair.decimals),
        note: `${base} has left its range upwards: I buy.`,
        ...(closingSignal && {
          close: {
            time: closingSignal.time,
            price: closingSignal.price.toFixed(pair.decimals),
            note: 'It has fallen back below its range: I sell.',
          },
        }),
      };
    });
  });

/** Calculated signals, which are valid until `until`. `firstDay`: start of the day on which they were first requested. */
const stateOf = oncePerWorld((): { firstDay?: number; until: number; signals: Signal[] } => ({
  until: 0,
  signals: [],
}));

/**
 * Published signals: calculated ones, and orders of experts with notes. The calculated ones are updated once a minute, always from
 * the same `firstDay`, as another start would also change earlier signals.
 */
export const publishedSignals = (context: CommunityContext): Signal[] => {
  const state = stateOf(context.world);
  const now = context.exchange.events.now();
  // The second condition holds if the clock was set back.
  if (now >= state.until || now < state.until - minute) {
    state.firstDay ??= Math.floor(now / day) * day;
    state.signals = calculateSignals(context, state.firstDay, now);
    state.until = now + minute;
  }
  const { removed } = communityOf(context);
  return [...state.signals, ...ordersWithNotes(context)].filter(({ id }) => !removed.has(id));
};

export const signalToWire = (
  context: CommunityContext & { userId?: string },
  community: Community,
  signal: Signal,
) => {
  const { id, userId, base, quote, trend, time, price, note, close } = signal;
  const key = keyOf('COMMUNITY_CONTENT', id);
  // Each signal has an invented but constant number of earlier likes.
  const { isLiked, count } = likesOf(community, key, context.userId, Math.floor(time / minute) % 40);
  return {
    content_id: id,
    user_id: userId,
    ...personToWire(context.world, userId),
    signal_time: time,
    signal_status: close ? 'closed' : 'open',
    note,
    ...(close && {
      close_note: close.note,
      close_time: close.time,
      close_price: close.price,
    }),
    base,
    quote,
    trend,
    price,
    is_like: isLiked,
    like_num: count,
    comment_num: commentsOn(community, key).length,
  };
};
