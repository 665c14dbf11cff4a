// Simulates hedge grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { isClosingTrade } from '../../bots/history';
import type { ExchangeCore } from '../../core';
import type { Positions } from '../../futures/positions';
import { divide, formatMoney, maxOf, type Money, multiply, parseMoney, sumOf } from '../../money';
import { pageOf } from '../../pages';
import { endOnLiquidation } from '../endOnLiquidation';
import { createFuturesStops } from '../futuresStops';
import { checkLeg, estimateGrids, extraMarginOf, investmentOf, minMarginOf } from '../futuresTerms';
import { positionLists } from '../positionLists';
import { moveMoney } from '../positionTransfers';
import { belowMinimumError } from '../shares';
import { parseStopEntries } from '../stops';
import { createHedgeLegs, type HedgeLeg, legsIn, trends } from './hedgeLegs';
import { createHedgeTransfers, hedgeLiquidationPrices } from './hedgeTransfers';

/** The smallest total investment at which each grid reaches its minimum. `total` is the requested one. */
const minTotalOf = (legs: ReturnType<typeof legsIn>, total: Money, pair: Pair, core: ExchangeCore): Money =>
  maxOf(
    0n,
    ...legs.map(({ settings }) =>
      divide(multiply(minMarginOf(settings, pair, core), total), investmentOf(settings)),
    ),
  );

/** Stops of the whole bot have the trend "all", or none. */
const isForOneLeg = ({ trend }: JsonObject) => trend !== undefined && trend !== 'all';

const legToWire = (
  { trend, leg, startTime, end }: HedgeLeg,
  liquidationPrices: ReturnType<typeof hedgeLiquidationPrices>,
) => ({
  status: end ? 'canceled' : 'running',
  create_time: startTime,
  ...end,
  ...leg.record(),
  [trend === 'long' ? 'estimate_liquidation_price_down' : 'estimate_liquidation_price_up']:
    liquidationPrices[trend],
});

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
    const invested = sumOf(legs, ({ settings }) => investmentOf(settings));
    return {
      minInvestment: minTotal ?? sumOf(minima, (minimum) => minimum),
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
    const legs = createHedgeLegs(positions, desk);
    for (const leg of legsIn(request)) legs.start(leg);
    const stops = createFuturesStops(desk, legs.books, settings, {
      invested: () => sumOf(legs.all, ({ leg }) => leg.investment()),
    });
    stops.watch();
    const stopListening = endOnLiquidation(positions, desk, legs.books);
    const transfers = createHedgeTransfers(positions, desk, legs, extraMarginOf(request));

    /** Adds the missing grid. */
    const append = (body: JsonObject) => {
      // The request can also contain the direction that is already running.
      const newLeg = legsIn(body).find(({ trend }) => !legs.has(trend));
      if (!newLeg) throw new RejectedRequestError(-3001, 'the hedge has this grid already');
      checkLeg(newLeg.settings, desk.pair, desk.core);
      const transferResult = moveMoney(positions, desk, 'investment', investmentOf(newLeg.settings));
      legs.start(newLeg);
      // Stops given as a ratio refer to the investment, which has grown.
      stops.watch();
      return transferResult;
    };
    /** Ends the grids in the request, such as `{ long: {} }`. With none or all of them, the whole bot ends. */
    const cancel = (body: JsonObject) => {
      const endingTrends = trends.filter((trend) => isJsonObject(body[trend]) && legs.isRunning(trend));
      if (!endingTrends.length || endingTrends.length === legs.running().length)
        return desk.end('user_cancel', body);
      for (const trend of endingTrends) legs.end(trend, 'user_cancel');
    };

    // Start prices can only be changed before the start. The hedge itself has none, and ended grids can't start anymore, so both
    // count as started.
    const hasStarted = (entry: JsonObject) => {
      if (!isForOneLeg(entry)) return true;
      const leg = legs.legOf(entry);
      return leg.hasStarted() || !legs.running().includes(leg);
    };
    /** Changes the stops of the bot or its grids, and start prices. */
    const changePrices = (body: JsonObject) => {
      // Finds all grids first, so that a missing one rejects the request before any price is changed.
      const entries = parseStopEntries(body, hasStarted).map((entry) => ({
        entry,
        leg: isForOneLeg(entry) ? legs.legOf(entry) : undefined,
      }));
      if (entries.some(({ leg }) => leg && !legs.running().includes(leg)))
        throw new RejectedRequestError(-3004, 'this grid has ended');
      for (const { entry, leg } of entries) {
        if (leg) leg.trigger(entry);
        else if (stops.change(entry)) stops.watch();
      }
    };

    return {
      record: () => {
        const liquidationPrices = hedgeLiquidationPrices(desk, legs);
        return {
          ...settings,
          extra_margin: formatMoney(transfers.extraMargin()),
          trx_history: legs.all.flatMap(({ leg }) => leg.trades.filter(isClosingTrade)).length,
          ...Object.fromEntries(legs.all.map((leg) => [leg.trend, legToWire(leg, liquidationPrices)])),
        };
      },
      close: (_options, reason = 'user_cancel') => {
        stopListening();
        stops.stopWatching();
        legs.closeAll(reason);
      },
      orders: () => legs.running().flatMap((leg) => leg.orders()),
      extractable: transfers.extractable,
      lists: {
        ...positionLists(desk, legs.books, transfers.availableMargin),
        incomes: (query) => {
          const books = query.trend ? [legs.legOf(query).book] : legs.books;
          return positionLists(desk, books, transfers.availableMargin).incomes(query);
        },
        adjust_record_list: (query) => {
          const changes = legs.all.flatMap(({ trend, leg }): JsonObject[] =>
            leg.changes.map((change) => ({ ...change, trend })),
          );
          return pageOf(
            changes.toSorted((a, b) => Number(b.create_time) - Number(a.create_time)),
            query,
          );
        },
      },
      checks: { margin_transfer: transfers.checkMargin, profit_transfer: transfers.checkProfit },
      actions: {
        cancel,
        append,
        transfer: transfers.transfer,
        take_profit: transfers.takeAllProfit,
        trigger_price: changePrices,
      },
    };
  },
});
