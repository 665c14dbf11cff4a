// Simulates the stops of one-click positions.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { formatMoney, type Money, parseMoney, roundDown } from '../../money';
import { parseStops, stopPriceOf, type WatchedPosition, watchPositionStops } from './futuresGuards';

type StopType = 'profit' | 'loss';
const stopTypes: readonly StopType[] = ['profit', 'loss'];

interface Stop {
  id: string;
  stopType: StopType;
  /** In the format of requests for the whole position. `amount` is the quantity to close, missing for the whole position. */
  stopSettings: JsonObject;
  isWhole: boolean;
  status: 'pending' | 'triggered' | 'cancelled';
  time: number;
  cancelWatch?: () => void;
  /** A trailing stop has reached its start, and follows the price. */
  hasBegun?: boolean;
}

/** The profit at which a trailing stop starts to follow the price. Undefined for other stops. */
const triggerRateOf = ({ trailing }: JsonObject) =>
  isJsonObject(trailing) ? String(trailing.trigger_rate) : undefined;
/**
 * Whether a trailing stop that already follows the price continues with new settings. It does with another distance, but waits
 * again for another trigger rate.
 */
const continuesWith = (stop: Stop | undefined, stopSettings: JsonObject): boolean =>
  stop?.hasBegun === true && triggerRateOf(stop.stopSettings) === triggerRateOf(stopSettings);

/** Converts a stop from the flat format of partial stops. */
const toStopSettings = ({
  mode,
  value,
  trigger_rate,
  amount,
  slippage,
  is_ai_slippage,
}: JsonObject): JsonObject => ({
  mode,
  amount,
  slippage,
  is_ai_slippage,
  ...(mode === 'simple_trailing'
    ? { trailing: { draw_down: value, trigger_rate } }
    : { details: [{ value }] }),
});
/** `price`: where the stop triggers. */
const toRecord = (
  { id, stopType, stopSettings: { details, trailing, ...stopSettings }, isWhole }: Stop,
  price: Money,
) => {
  const [detail] = jsonObjectsIn(details);
  // The value of a trailing stop is its distance to the best price, that of others a price or profit.
  const { draw_down: value = detail?.value, trigger_rate } = isJsonObject(trailing) ? trailing : {};
  return {
    ...stopSettings,
    id,
    conf_type: stopType,
    value,
    trigger_rate,
    expected_price: formatMoney(price),
    // Marks stops of the whole position.
    is_from_v2: isWhole,
  };
};

const parsePartialStop = (body: JsonObject, { amountDecimals }: Pair) => {
  if (!parseMoney(body.value) || !roundDown(parseMoney(body.amount) ?? 0n, amountDecimals))
    throw new RejectedRequestError(-3003, 'invalid stop');
  return toStopSettings(body);
};

/**
 * Stops of a position: one take-profit and one stop-loss for all of it, and any number for parts. `settings` are the initial ones
 * for the whole position.
 */
export const createPositionStops = (
  readPosition: () => Omit<WatchedPosition, 'close' | 'hasBegun' | 'onBegin'>,
  close: WatchedPosition['close'],
  settings: unknown,
) => {
  const { desk } = readPosition();
  const stops: Stop[] = [];
  const pending = () => stops.filter(({ status }) => status === 'pending');
  const recordOf = (stop: Stop) => toRecord(stop, stopPriceOf(readPosition(), stop.stopSettings));
  const end = (stop: Stop, status: 'triggered' | 'cancelled') => {
    stop.status = status;
    stop.cancelWatch?.();
  };

  const add = (stopType: StopType, stopSettings: JsonObject, isWhole: boolean, hasBegun = false) =>
    stops.push({
      id: desk.core.createId(),
      stopType,
      stopSettings,
      isWhole,
      hasBegun,
      status: 'pending',
      time: desk.now(),
    });
  const setPositionStops = (value: unknown) => {
    const newStops = parseStops(value);
    for (const stopType of stopTypes) {
      const stopSettings = newStops[stopType];
      const current = pending().find((stop) => stop.isWhole && stop.stopType === stopType);
      // Requests contain both stops, also if only one has changed.
      if (current && JSON.stringify(current.stopSettings) === JSON.stringify(stopSettings)) continue;
      if (current) end(current, 'cancelled');
      if (isJsonObject(stopSettings)) add(stopType, stopSettings, true, continuesWith(current, stopSettings));
    }
  };
  setPositionStops(settings);

  const watch = () => {
    // Before the position is open, there is nothing to close.
    if (!readPosition().book.size()) return;
    for (const stop of pending()) {
      // A trailing stop keeps its best price when the position changes.
      if (stop.hasBegun && stop.cancelWatch) continue;
      stop.cancelWatch?.();
      stop.cancelWatch = watchPositionStops(
        {
          ...readPosition(),
          close: (stopType, ...terms) => {
            end(stop, 'triggered');
            close(stopType, ...terms);
          },
          hasBegun: stop.hasBegun === true,
          onBegin: () => {
            stop.hasBegun = true;
            desk.changed();
          },
        },
        { [stop.stopType]: stop.stopSettings },
      );
    }
  };
  const find = (id: unknown): Stop => {
    const stop = pending().find((candidate) => candidate.id === id);
    if (!stop) throw new RejectedRequestError(-2028, 'this stop has ended');
    return stop;
  };
  // `desk.changed()` isn't needed after these changes: after each request, the position's record is sent anyway.
  const withWatchRestart = (change: (body: JsonObject) => void) => (body: JsonObject) => {
    change(body);
    watch();
  };

  return {
    /** Watches the pending stops from now on. Call it after each change of the position, on which their prices depend. */
    watch,
    /** Cancels all stops when the position is closed. */
    end: () => {
      for (const stop of pending()) end(stop, 'cancelled');
    },
    /** Pending stops of the whole position, by type. */
    whole: () =>
      Object.fromEntries(
        pending().flatMap(({ isWhole, stopType, stopSettings }) =>
          isWhole ? [[stopType, stopSettings]] : [],
        ),
      ),
    /** Whether a trailing stop of the whole position follows the price. */
    isFollowing: () => pending().some(({ isWhole, hasBegun }) => isWhole && hasBegun === true),
    /** Pending stops for parts of the position. */
    parts: () => {
      const parts = pending().filter(({ isWhole }) => !isWhole);
      const listOf = (stopType: StopType) => parts.filter((stop) => stop.stopType === stopType).map(recordOf);
      return { profit_conf_list: listOf('profit'), loss_conf_list: listOf('loss') };
    },
    /** All stops, including triggered and cancelled ones, latest first. */
    records: () =>
      stops.toReversed().map((stop) => ({
        ...recordOf(stop),
        status: stop.status,
        create_time: stop.time,
        is_partial: !stop.isWhole,
      })),
    actions: {
      /** Replaces the stops of the whole position. Requests contain them in either field. */
      tpsl: withWatchRestart(({ tpsl, tp_sl_params = tpsl }) => setPositionStops(tp_sl_params)),
      /** Stops of parts are added, edited and canceled individually. */
      add_tpsl: withWatchRestart((body) =>
        add(body.conf_type === 'profit' ? 'profit' : 'loss', parsePartialStop(body, desk.pair), false),
      ),
      edit_tpsl: withWatchRestart((body) => {
        const [stop, stopSettings] = [find(body.id), parsePartialStop(body, desk.pair)];
        stop.cancelWatch?.();
        const hasBegun = continuesWith(stop, stopSettings);
        Object.assign(stop, { stopSettings, hasBegun, cancelWatch: undefined });
      }),
      cancel_tpsl: withWatchRestart((body) => {
        end(find(body.id), 'cancelled');
      }),
    },
  };
};
