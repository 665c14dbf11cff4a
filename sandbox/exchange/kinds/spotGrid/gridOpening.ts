// Simulates when spot grids open.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { parseMoney } from '../../money';
import { awaitedPrice, widenLimit } from './openingLimit';

/** Calls `open` when the price has reached the grid's start condition, and is then within the user's limit for opening. */
export const createGridOpening = (desk: TradingDesk, settings: JsonObject, open: () => void) => {
  let isWaitingForLimit = false;
  let cancelWatch: (() => void) | undefined;

  const openWithinLimit = () => {
    const limit = awaitedPrice(settings, desk.price());
    isWaitingForLimit = limit !== undefined;
    if (!limit) return open();
    cancelWatch = desk.atPrice(limit.side, limit.level, start);
  };
  const start = () => {
    cancelWatch?.();
    openWithinLimit();
    desk.changed();
  };
  return {
    isWaitingForLimit: () => isWaitingForLimit,
    /** Call this again after a change of the condition. */
    awaitCondition: () => {
      cancelWatch?.();
      const condition = parseMoney(settings.condition);
      if (!condition) return openWithinLimit();
      // "-1" waits until the price has fallen to the condition.
      const direction = String(settings.condition_direction || (condition > desk.price() ? 1 : -1));
      cancelWatch = desk.atPrice(direction === '-1' ? 'below' : 'above', condition, start);
    },
    /** Changes the maximum distance from the latest price for opening. */
    changeSlippage: (slippage: unknown) => {
      if (!isWaitingForLimit) throw new RejectedRequestError(-3004, 'the grid has begun');
      widenLimit(settings, desk.price(), slippage);
      start();
    },
  };
};
