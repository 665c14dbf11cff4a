// Simulates pauses of a futures grid.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { parseMoney } from '../../money';
import { bothStops } from '../futuresStops';
import type { StopType } from '../futuresStopSettings';
import { createWatches } from '../watches';

/**
 * Pauses a grid, immediately or when the price reaches one of two levels. `onPause` must cancel the orders; the position stays open.
 * The user chooses which stops remain active.
 */
export const createGridPause = (desk: TradingDesk, settings: JsonObject, onPause: () => void) => {
  const priceWatches = createWatches();
  let isPaused = false;
  let stopsInPause = bothStops;
  const pauseNow = () => {
    isPaused = true;
    priceWatches.stopWatching();
    onPause();
    // A price can also cause the pause. Only changes by the user's requests are sent without this call.
    desk.changed();
  };

  return {
    isPaused: () => isPaused,
    /** The stops that apply at present. */
    activeStops: () => (isPaused ? stopsInPause : bothStops),
    /** Keeps a stop active during pauses. */
    includeStop: (stopType: StopType) => {
      stopsInPause = bothStops.filter((name) => name === stopType || stopsInPause.includes(name));
    },
    /** Handles the user's request. */
    request: ({ is_pause_immediate, ...body }: JsonObject) => {
      // Missing fields keep their value.
      const { trigger_pause_price_up: up, trigger_pause_price_down: down } = { ...settings, ...body };
      Object.assign(settings, { trigger_pause_price_up: up, trigger_pause_price_down: down });
      const isStopEnabled = { profit_stop: body.stop_profit_enabled, loss_stop: body.stop_loss_enabled };
      stopsInPause = bothStops.filter(
        (name) => (isStopEnabled[name] ?? stopsInPause.includes(name)) === true,
      );
      const [upperPrice, lowerPrice] = is_pause_immediate === true ? [] : [parseMoney(up), parseMoney(down)];
      priceWatches.begin(() => [
        ...(upperPrice ? [desk.atPrice('above', upperPrice, pauseNow)] : []),
        ...(lowerPrice ? [desk.atPrice('below', lowerPrice, pauseNow)] : []),
      ]);
      // Without prices, the grid pauses now; `is_pause_immediate: false` only removes an automatic pause.
      if (!upperPrice && !lowerPrice && is_pause_immediate !== false) pauseNow();
    },
    end: () => {
      isPaused = false;
    },
    stopWatching: priceWatches.stopWatching,
  };
};
