// Simulates hedge grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import { isClosingTrade, type Kind } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import type { Positions } from '../../futures/positions';
import {
  divide,
  formatMoney,
  maxOf,
  minOf,
  type Money,
  multiply,
  parseMoney,
  zeroIfNegative,
} from '../../money';
import { pageOf } from '../../pages';
import { createFuturesStops } from '../futuresStops';
import { checkLeg, estimateGrids, extraMarginOf, investmentOf, minMarginOf } from '../futuresTerms';
import { endOnLiquidation, moveMoney, positionLists, readTransfer } from '../positionBook';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { parseStopEntries } from '../stops';
import { type Leg, openLeg } from './futuresLeg';
import { liquidationPricesOf } from './liquidationPrices';

const sides = ['long', 'short'] as const;
type Side = (typeof sides)[number];

/** Settings of the long and short grid in a request, which may contain only one. Each grid is a "leg" of the hedge. */
const legsIn = (request: JsonObject) =>
  sides.flatMap((trend) => {
    const leg = request[trend];
    return isJsonObject(leg) ? [{ trend, settings: { ...leg, trend } }] : [];
  });

/** The smallest total investment at which each grid reaches its minimum. `total` is the requested one. */
const minTotalOf = (legs: ReturnType<typeof legsIn>, total: Money, pair: Pair, core: ExchangeCore): Money =>
  maxOf(
    0n,
    ...legs.map(({ settings }) =>
      divide(multiply(minMarginOf(settings, pair, core), total), investmentOf(settings)),
    ),
  );

/** Stops of the whole bot have the trend "all", or none. */
const isForOneSide = ({ trend }: JsonObject) => trend !== undefined && trend !== 'all';

/** A long and a short grid that share their margin. */
export const futuresHedgeGrid = (positions: Positions): Kind => ({
  type: 'future_hedge_grid',
  terms: (request, pair: Pair, core) => {
    const legs = legsIn(request);
    if (!legs.length) throw new RejectedRequestError(-3001, 'a hedge needs a grid');
    // Only copies of a hedge have a total investment. It is divided between the grids in the same proportions as the leader's.
    const total = parseMoney(request.quote_investment);
    const minTotal = total && minTotalOf(legs, total, pair, core);
    if (minTotal && total < minTotal) throw belowMinimumError(minTotal);
    const minima = legs.map(({ settings }) => checkLeg(settings, pair, core));
    const invested = legs.reduce((sum, { settings }) => sum + investmentOf(settings), 0n);
    return {
      minInvestment: minTotal ?? minima.reduce((sum, minimum) => sum + minimum, 0n),
      funds: [[pair.quote, invested + extraMarginOf(request)]],
    };
  },
  estimate: (request, pair, core) =>
    estimateGrids(
      legsIn(request).map(({ settings }) => settings),
      extraMarginOf(request),
      pair,
      core,
    ),
  start: (desk, request) => {
    const settings: JsonObject = { ...request };
    const ended = new Map<Side, { reason_by: string; close_time: number }>();
    let extraMargin = extraMarginOf(request);

    /** Ends one direction and returns its money. The bot ends with the last direction. */
    const endSide = (trend: Side, reason: string) => {
      const leg = legs.get(trend);
      if (!leg || ended.has(trend)) return;
      if (ended.size + 1 === legs.size) return desk.end(reason);
      ended.set(trend, { reason_by: reason, close_time: desk.now() });
      leg.close();
      // The grids share their money, so the other one's losses can have used some of it.
      const returnedAmount = minOf(leg.balance(), desk.botBalance(desk.pair.quote));
      if (returnedAmount > 0n) {
        moveMoney(positions, desk, 'investment', -returnedAmount);
        // The transfer has reduced the bot's investment. Restores it, and counts the amount as paid-out profit instead.
        desk.adjustInvested(returnedAmount);
        desk.payOut(returnedAmount);
      }
      desk.changed();
    };
    const startTimes = new Map<Side, number>();
    /** Includes grids that have ended. */
    const legs = new Map<Side, Leg>();
    // The stops and the liquidation listener keep this array, so that they include a grid that is added later.
    const books: Leg['book'][] = [];
    const startSide = ({ trend, settings: legSettings }: ReturnType<typeof legsIn>[number]) => {
      const leg = openLeg(positions, desk, legSettings, (reason) => endSide(trend, reason));
      legs.set(trend, leg);
      startTimes.set(trend, desk.now());
      books.push(leg.book);
    };
    legsIn(request).forEach(startSide);
    /** The grid for the `trend` of a request or a changed price. Rejects directions that the hedge doesn't have. */
    const legOf = ({ trend }: JsonObject) => {
      const [, leg] = [...legs].find(([side]) => side === trend) ?? [];
      if (!leg) throw new RejectedRequestError(-1, `the hedge has no ${String(trend)} grid`);
      return leg;
    };
    const runningLegs = () => [...legs].filter(([trend]) => !ended.has(trend)).map(([, leg]) => leg);
    // Start prices can only be changed before the start. The hedge itself has none, and ended grids can't start anymore, so both
    // count as started.
    const hasStarted = (entry: JsonObject) => {
      if (!isForOneSide(entry)) return true;
      const leg = legOf(entry);
      return leg.hasStarted() || !runningLegs().includes(leg);
    };
    const stops = createFuturesStops(desk, books, settings, {
      invested: () => [...legs.values()].reduce((sum, leg) => sum + leg.investment(), 0n),
    });
    stops.watch();
    const stopListening = endOnLiquidation(positions, desk, books);
    /** Profit that can be withdrawn now. */
    const extractable = () => runningLegs().reduce((sum, leg) => sum + leg.extractable(), 0n);

    const takeProfit = (amount: Money) => {
      if (amount <= 0n || amount > extractable()) throw aboveMaximumError(extractable());
      const transferResult = moveMoney(positions, desk, 'profit', -amount);
      let remaining = amount;
      for (const leg of runningLegs()) {
        const legProfit = minOf(remaining, leg.extractable());
        // Only updates the grid's own accounts: the money has already been moved.
        leg.make({ profit: legProfit });
        remaining -= legProfit;
      }
      return transferResult;
    };

    /** Liquidation prices of both grids together: the long one's is below the price, the short one's above it. */
    const liquidationPrices = (addedMoney = 0n, suffix = '') => {
      const { up, down } = liquidationPricesOf({
        pair: desk.pair,
        price: desk.price(),
        money: desk.botBalance(desk.pair.quote) + addedMoney,
        grids: runningLegs().map((leg) => leg.simulatedGrid()),
      });
      return {
        long: { [`estimate_liquidation_price_down${suffix}`]: formatMoney(down) },
        short: { [`estimate_liquidation_price_up${suffix}`]: formatMoney(up) },
      };
    };
    /** `maxAmount`: the maximum withdrawal, also when adding money. */
    const previewTransfer = (isPossible: boolean, maxAmount: Money, addedMoney: Money) => {
      const { long, short } = liquidationPrices(addedMoney, '_after');
      return {
        check_result: isPossible,
        reason: isPossible ? undefined : 'MARGIN_NOT_ENOUGH',
        max_amount: formatMoney(maxAmount),
        long_estimate_liquidation_price_after: long.estimate_liquidation_price_down_after,
        short_estimate_liquidation_price_after: short.estimate_liquidation_price_up_after,
      };
    };
    /** The part of the extra margin that the positions don't need, so that it can be withdrawn. */
    const availableMargin = () => {
      const neededMargin = runningLegs().reduce((sum, { book }) => sum + book.needed(), 0n);
      return minOf(extraMargin, zeroIfNegative(desk.botBalance(desk.pair.quote) - neededMargin));
    };

    return {
      record: () => ({
        ...settings,
        extra_margin: formatMoney(extraMargin),
        trx_history: [...legs.values()].reduce(
          (sum, { trades }) => sum + trades.filter(isClosingTrade).length,
          0,
        ),
        ...Object.fromEntries(
          [...legs].map(([trend, leg]) => {
            const state = {
              status: ended.has(trend) ? 'canceled' : 'running',
              create_time: startTimes.get(trend),
              ...ended.get(trend),
            };
            return [trend, { ...state, ...leg.record(), ...liquidationPrices()[trend] }];
          }),
        ),
      }),
      close: (_options, reason = 'user_cancel') => {
        stopListening();
        stops.stopWatching();
        for (const [trend, leg] of legs)
          if (!ended.has(trend)) {
            leg.close();
            ended.set(trend, { reason_by: reason, close_time: desk.now() });
          }
      },
      orders: () => runningLegs().flatMap((leg) => leg.orders()),
      extractable,
      lists: {
        ...positionLists(desk, books, availableMargin),
        incomes: (query) => {
          const selectedBooks = query.trend ? [legOf(query).book] : books;
          return positionLists(desk, selectedBooks, availableMargin).incomes(query);
        },
        adjust_record_list: (query) => {
          const changes = [...legs].flatMap(([trend, leg]): JsonObject[] =>
            leg.changes.map((change) => ({ ...change, trend })),
          );
          return pageOf(
            changes.toSorted((a, b) => Number(b.create_time) - Number(a.create_time)),
            query,
          );
        },
      },
      checks: {
        // Some requests have the direction in `type`.
        margin_transfer: ({ type, direction = type, extra_margin }) => {
          const amount = parseMoney(extra_margin) ?? 0n;
          const isOut = direction === 'out';
          const isPossible = amount <= (isOut ? availableMargin() : desk.userAvailable(desk.pair.quote));
          return previewTransfer(isPossible, availableMargin(), isOut ? -amount : amount);
        },
        profit_transfer: ({ profit }) => {
          const amount = parseMoney(profit) ?? 0n;
          return previewTransfer(amount <= extractable(), extractable(), -amount);
        },
      },
      actions: {
        /** Ends the directions in the request, such as `{ long: {} }`. With none or all of them, the whole bot ends. */
        cancel: (body) => {
          const sidesToEnd = sides.filter((trend) => isJsonObject(body[trend]) && !ended.has(trend));
          if (sidesToEnd.length && sidesToEnd.length < runningLegs().length)
            for (const trend of sidesToEnd) endSide(trend, 'user_cancel');
          else desk.end('user_cancel', body);
        },
        transfer: (body) => {
          // Withdrawals have a negative amount.
          const { type, amount } = readTransfer(body);
          if (type === 'profit') return takeProfit(-amount);
          if (type !== 'margin') throw new RejectedRequestError(-1, `a hedge takes no ${type}`);
          if (-amount > availableMargin()) throw aboveMaximumError(availableMargin());
          const transferResult = moveMoney(positions, desk, type, amount);
          extraMargin += amount;
          return transferResult;
        },
        take_profit: () => takeProfit(extractable()),
        /** Adds the missing direction. */
        append: (body) => {
          // The request can also contain the direction that is already running.
          const newLeg = legsIn(body).find(({ trend }) => !legs.has(trend));
          if (!newLeg) throw new RejectedRequestError(-3001, 'the hedge has this grid already');
          checkLeg(newLeg.settings, desk.pair, desk.core);
          const transferResult = moveMoney(positions, desk, 'investment', investmentOf(newLeg.settings));
          startSide(newLeg);
          // Stops given as a ratio refer to the investment, which has grown.
          stops.watch();
          return transferResult;
        },
        trigger_price: (body) => {
          // Finds all grids first, so that a missing one rejects the request before any price is changed.
          const entries = parseStopEntries(body, hasStarted).map((entry) => ({
            entry,
            leg: isForOneSide(entry) ? legOf(entry) : undefined,
          }));
          if (entries.some(({ leg }) => leg && !runningLegs().includes(leg)))
            throw new RejectedRequestError(-3004, 'this grid has ended');
          for (const { entry, leg } of entries) {
            if (leg) leg.trigger(entry);
            else if (stops.change(entry)) stops.watch();
          }
        },
      },
    };
  },
});
