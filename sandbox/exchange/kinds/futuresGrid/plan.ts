// Describes planned changes of simulated futures grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import type { Positions } from '../../futures/positions';
import type { Leg } from './futuresLeg';

/** The grid that is changed. */
export interface RunningGrid {
  positions: Positions;
  desk: TradingDesk;
  leg: Leg;
}

/** A validated change: its preview, and the reason why it is impossible, if there is one. */
export interface Plan {
  /** A code that the app translates. Don't correct misspelled ones: the app expects them. */
  reason?: string;
  /** Fields of the preview. */
  answer: JsonObject;
  /** Executes the change. */
  make: () => unknown;
}

const errorCodes: Record<string, number> = {
  LESS_THAN_MIN_INVESTMENT: -3002,
  INSUFFICIENT_BALANCE: -2010,
  MARGIN_NOT_ENOUGH: -2010,
  EXCEED_NOTIONAL_LIMIT: -2024,
  GREATE_THAN_MAX_INVESTMENT: -2024,
  INVALID_LEVERAGE: -2021,
};

/** The first reason whose condition is true. */
export const reasonIn = (reasons: Record<string, boolean | undefined>): string | undefined =>
  Object.entries(reasons).find(([, isMet]) => isMet)?.[0];

export const planToWire = ({ reason, answer }: Omit<Plan, 'make'>) => ({
  check_result: !reason,
  reason,
  ...answer,
});

export const applyPlan = ({ reason, answer, make }: Plan) => {
  // -30002: not allowed at present.
  if (reason) throw new RejectedRequestError(errorCodes[reason] ?? -30002, reason, { reason, ...answer });
  return make();
};
