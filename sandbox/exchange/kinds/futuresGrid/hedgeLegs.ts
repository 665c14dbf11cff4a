// Simulates the two grids of a hedge.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import type { Positions } from '../../futures/positions';
import { minOf } from '../../money';
import { moveMoney } from '../positionTransfers';
import { type Leg, openLeg } from './futuresLeg';

export const trends = ['long', 'short'] as const;
type Trend = (typeof trends)[number];

interface LegRequest {
  trend: Trend;
  settings: JsonObject;
}
/** Settings of the long and short grid in a request, which may contain only one. Each grid is a "leg" of the hedge. */
export const legsIn = (request: JsonObject): LegRequest[] =>
  trends.flatMap((trend) => {
    const leg = request[trend];
    return isJsonObject(leg) ? [{ trend, settings: { ...leg, trend } }] : [];
  });

export interface HedgeLeg {
  trend: Trend;
  leg: Leg;
  startTime: number;
  /** Undefined while the grid runs. In the format of the bot's record. */
  end?: { reason_by: string; close_time: number };
}

/** The grids of a hedge. They share its money. The bot ends with the last one. */
export const createHedgeLegs = (positions: Positions, desk: TradingDesk) => {
  /** Includes grids that have ended. */
  const legs: HedgeLeg[] = [];
  // Stops and listeners keep this array, so that they include a grid that is added later.
  const books: Leg['book'][] = [];
  const running = () => legs.filter(({ end }) => !end);
  const find = (trend: unknown) => legs.find((candidate) => candidate.trend === trend);
  const close = (hedgeLeg: HedgeLeg, reason: string) => {
    hedgeLeg.end = { reason_by: reason, close_time: desk.now() };
    hedgeLeg.leg.close();
  };

  /** Pays the balance of a grid that has ended to the user. */
  const payOutBalance = (leg: Leg) => {
    // The other grid's losses can have used some of it.
    const amount = minOf(leg.balance(), desk.botBalance(desk.pair.quote));
    if (amount <= 0n) return;
    moveMoney(positions, desk, 'investment', -amount);
    // The chart still shows the investment of both grids. So the transfer, which has reduced it, counts as paid-out profit instead.
    desk.recordInvestment(amount);
    desk.recordPaidOutProfit(amount);
  };
  /** Ends one grid and returns its money. */
  const end = (trend: Trend, reason: string) => {
    const hedgeLeg = find(trend);
    if (!hedgeLeg || hedgeLeg.end) return;
    if (running().length === 1) return desk.end(reason);
    close(hedgeLeg, reason);
    payOutBalance(hedgeLeg.leg);
    desk.changed();
  };

  return {
    all: legs,
    books,
    running: () => running().map(({ leg }) => leg),
    has: (trend: Trend) => find(trend) !== undefined,
    isRunning: (trend: Trend) => running().some((hedgeLeg) => hedgeLeg.trend === trend),
    /** The grid for the `trend` of a request or a changed price. Rejects directions that the hedge doesn't have. */
    legOf: ({ trend }: JsonObject): Leg => {
      const hedgeLeg = find(trend);
      if (!hedgeLeg) throw new RejectedRequestError(-1, `the hedge has no ${String(trend)} grid`);
      return hedgeLeg.leg;
    },
    start: ({ trend, settings }: LegRequest) => {
      const leg = openLeg(positions, desk, settings, (reason) => end(trend, reason));
      legs.push({ trend, leg, startTime: desk.now() });
      books.push(leg.book);
    },
    end,
    /** Closes all positions at the end of the bot, which then returns the money. */
    closeAll: (reason: string) => {
      for (const hedgeLeg of running()) close(hedgeLeg, reason);
    },
  };
};
export type HedgeLegs = ReturnType<typeof createHedgeLegs>;
