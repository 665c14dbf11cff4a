/*
 * Runs up to two futures grids as one bot, a long and a short one, each opened by `openLeg` with
 * its own investment and books. `ends` holds the sides that have ended, and decides what still
 * counts as running for orders, profit and cancellation. A side can end through its own stops or
 * by request, and its money is then paid out; when the last one would end, the whole bot ends
 * through the desk instead. The extra margin and a further set of stops belong to the hedge, not
 * to a side.
 */
import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import { type Item, isItem } from '../../market/wire';
import type { Kind } from '../bot';
import type { Positions } from '../futures/positions';
import { least, type Money, textOf } from '../money';
import { endWhenLost, listsOf, moveMoney, readTransfer } from './futuresBook';
import { checkLeg, extraMarginOf, investmentOf, type Leg, openLeg } from './futuresLeg';
import { createFuturesStops } from './futuresStops';
import { entriesOf } from './stops';
import { tooMuch } from './shares';

const sides = ['long', 'short'] as const;
type Side = (typeof sides)[number];

/**
 * A side exists only if the request has an object under its name. The trend is written last, so
 * that it replaces one inside that object, and the long side comes first.
 */
const legsIn = (request: Item) =>
  sides.flatMap((trend) => {
    const leg = request[trend];
    return isItem(leg) ? [{ trend, settings: { ...leg, trend } }] : [];
  });

/** Two grids that hold each other: one for rising prices, one for falling. Both stand on the same money. */
export const futuresHedgeGrid = (positions: Positions): Kind => ({
  type: 'future_hedge_grid',
  terms: (request, pair: Pair, core) => {
    const legs = legsIn(request);
    if (!legs.length) throw new Refusal(-3001, 'a hedge needs a grid');
    // `checkLeg` throws for a side with too little money, so a surplus on one side can't make up
    // for the other.
    const minima = legs.map(({ settings }) => checkLeg(settings, pair, core));
    const invested = legs.reduce((sum, { settings }) => sum + investmentOf(settings), 0n);
    return {
      least: minima.reduce((sum, minimum) => sum + minimum, 0n),
      funds: [[pair.quote, invested + extraMarginOf(request)]],
    };
  },
  start: (desk, request) => {
    const settings: Item = { ...request };
    const ends = new Map<Side, string>();
    let extraMargin = extraMarginOf(request);

    /** One direction may end alone; its money goes back, and the bot with the last one. */
    const endSide = (trend: Side, reason: string) => {
      const leg = legs.get(trend);
      if (!leg || ends.has(trend)) return;
      // The last running side isn't closed here: `desk.end` ends the whole bot.
      if (ends.size + 1 === legs.size) return desk.end(reason);
      // Marked before it closes, so that another call for this side returns early and `running`
      // leaves it out.
      ends.set(trend, reason);
      leg.close();
      // Read after the close, when the result of the position is settled. The desk may hold less
      // than this balance, because the other grid draws on the same money. The extra margin of the
      // hedge isn't part of it, and stays.
      const returned = least(leg.balance(), desk.balance(desk.pair.quote));
      if (returned > 0n) moveMoney(positions, desk, 'investment', -returned);
      desk.changed();
    };
    const legs = new Map<Side, Leg>(
      legsIn(request).map(({ trend, settings: own }) => [
        trend,
        openLeg(positions, desk, own, (reason) => endSide(trend, reason)),
      ]),
    );
    const running = () => [...legs].filter(([trend]) => !ends.has(trend)).map(([, leg]) => leg);
    const books = [...legs.values()].map(({ book }) => book);
    const stops = createFuturesStops(desk, books, settings);
    stops.watch();
    const stopListening = endWhenLost(positions, desk, books);
    const extractable = () => running().reduce((sum, leg) => sum + leg.extractable(), 0n);

    const takeProfit = (amount: Money) => {
      // The amount is positive here, although money that leaves is negative in transfers. Zero is
      // refused too.
      if (amount <= 0n || amount > extractable()) throw tooMuch(extractable());
      const moved = moveMoney(positions, desk, 'profit', -amount);
      let left = amount;
      // Takes from the long grid first. If 30 and 20 are extractable, 40 takes 30 from the long
      // grid and 10 from the short one.
      for (const leg of running()) {
        const part = least(left, leg.extractable());
        leg.expect('profit', -part)();
        left -= part;
      }
      return moved;
    };

    return {
      record: () => ({
        ...settings,
        extra_margin: textOf(extraMargin),
        trx_history: [...legs.values()].reduce((sum, { trades }) => sum + trades.length, 0),
        ...Object.fromEntries(
          [...legs].map(([trend, leg]) => {
            const reason = ends.get(trend);
            // The record of the grid comes last, so a status of its own, such as paused, replaces
            // this one.
            return [trend, { status: reason ? 'canceled' : 'running', reason_by: reason, ...leg.record() }];
          }),
        ),
      }),
      close: () => {
        stopListening();
        stops.rest();
        // Sides that ended earlier are already closed and paid, so they keep their reason.
        for (const [trend, leg] of legs)
          if (!ends.has(trend)) {
            leg.close();
            ends.set(trend, 'user_cancel');
          }
      },
      orders: () => running().flatMap((leg) => leg.orders()),
      extractable,
      lists: listsOf(desk, books, () => extraMargin),
      actions: {
        /** Ends the directions that it names, or all. */
        cancel: (body) => {
          const wanted = sides.filter((trend) => isItem(body[trend]) && !ends.has(trend));
          // Sides end one by one only if another keeps running. With both running, naming the long
          // one ends just that; if it is the only one left, the bot ends.
          if (wanted.length && wanted.length < running().length)
            for (const trend of wanted) endSide(trend, 'user_cancel');
          else desk.end('user_cancel', body);
        },
        transfer: (body) => {
          const { type, amount } = readTransfer(body);
          if (type === 'profit') return takeProfit(-amount);
          if (type !== 'margin') throw new Refusal(-1, `a hedge takes no ${type}`);
          // With an extra margin of 20, -20 is accepted and leaves 0, and -25 is refused.
          if (-amount > extraMargin) throw tooMuch(extraMargin);
          const moved = moveMoney(positions, desk, type, amount);
          // Counted after the transfer, so that it stays the same if the transfer throws.
          extraMargin += amount;
          return moved;
        },
        take_profit: () => takeProfit(extractable()),
        trigger_price: (body) => {
          for (const entry of entriesOf(body)) {
            // An entry that names a side goes to that grid, and is ignored if the hedge doesn't
            // have it. Others change the stops of the whole hedge.
            const leg = sides.find((trend) => trend === entry.trend);
            if (leg) legs.get(leg)?.trigger(entry);
            else if (stops.change(entry)) stops.watch();
          }
        },
      },
    };
  },
});
