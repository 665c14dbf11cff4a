import { day, minute } from '../core/spans';
import { signalsBetween } from '../exchange/kinds/copy/signal';
import { oncePerWorld } from '../user/oncePerWorld';
import { personToWire } from './people';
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
  time: number;
  price: string;
  close?: { time: number; price: string };
}

const findSignals = ({ exchange: { market } }: CommunityContext, today: number, to: number): Signal[] =>
  signalAuthors.flatMap(({ userId, base, days }) => {
    const pair = market.find(`${base}/USDT`);
    const allSignals = pair ? signalsBetween(market, pair, today - days * day, to) : [];
    return allSignals.flatMap(({ type, time, price }, i) => {
      if (type !== 'long' || !pair) return [];
      // Signals to buy and to sell alternate, so the next one closes this one.
      const closingSignal = allSignals[i + 1];
      return {
        id: `signal${base}${time}`,
        userId,
        base,
        time,
        price: price.toFixed(pair.decimals),
        ...(closingSignal && {
          close: { time: closingSignal.time, price: closingSignal.price.toFixed(pair.decimals) },
        }),
      };
    });
  });

/** Cached signals, which are valid until `until`. `today`: start of the day on which they were first requested. */
const stateOf = oncePerWorld((): { today?: number; until: number; signals: Signal[] } => ({
  until: 0,
  signals: [],
}));

/** Published signals, updated once a minute. Always starts at the same time, so that earlier signals stay the same. */
export const publishedSignals = (context: CommunityContext): Signal[] => {
  const state = stateOf(context.world);
  const now = context.exchange.events.now();
  // The second condition holds if the clock was set back.
  if (now >= state.until || now < state.until - minute) {
    state.today ??= Math.floor(now / day) * day;
    state.signals = findSignals(context, state.today, now);
    state.until = now + minute;
  }
  return state.signals;
};

export const signalToWire = (
  context: CommunityContext & { userId?: string },
  community: Community,
  signal: Signal,
) => {
  const { id, userId, base, time, price, close } = signal;
  const key = keyOf('COMMUNITY_CONTENT', id);
  // Each signal has an invented but constant number of earlier likes.
  const { isLiked, count } = likesOf(community, key, context.userId, Math.floor(time / minute) % 40);
  return {
    content_id: id,
    user_id: userId,
    ...personToWire(context.world, userId),
    signal_time: time,
    signal_status: close ? 'closed' : 'open',
    note: `${base} has left its range upwards: I buy.`,
    ...(close && {
      close_note: 'It has fallen back below its range: I sell.',
      close_time: close.time,
      close_price: close.price,
    }),
    base,
    quote: 'USDT',
    trend: 'long',
    price,
    is_like: isLiked,
    like_num: count,
    comment_num: commentsOn(community, key).length,
  };
};
