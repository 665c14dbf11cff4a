// Simulates the stops of one-click positions.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import { formatMoney, type Money } from '../../money';
import { parsePartialStop, parsePositionStops, toFlatSettings } from './stopSettings';
import { stopPriceOf, type WatchedPosition, watchPositionStop } from './watchPositionStop';

type StopType = 'profit' | 'loss';
const stopTypes: readonly StopType[] = ['profit', 'loss'];

interface Stop {
  id: string;
  stopType: StopType;
  /** See `stopSettings.ts`. */
  settings: JsonObject;
  /** For the whole position, not only a part. */
  isWhole: boolean;
  status: 'pending' | 'triggered' | 'cancelled';
  time: number;
  /** A trailing stop has reached its start price, and follows the price. */
  isFollowing: boolean;
  cancelWatch?: () => void;
}

/** The profit at which a trailing stop starts to follow the price. Undefined for other stops. */
const triggerRateOf = ({ trailing }: JsonObject) =>
  isJsonObject(trailing) ? String(trailing.trigger_rate) : undefined;
/** A trailing stop that already follows the price continues with a new distance, but starts again with a new trigger rate. */
const keepsFollowing = (stop: Stop, newSettings: JsonObject): boolean =>
  stop.isFollowing && triggerRateOf(stop.settings) === triggerRateOf(newSettings);

/**
 * Stops of a position: one take-profit and one stop-loss for all of it, and any number for parts. `initialStops` are those for the
 * whole position.
 */
export const createPositionStops = (
  readPosition: () => WatchedPosition,
  close: (stopType: StopType, part?: Money, slippage?: unknown) => void,
  initialStops: unknown,
) => {
  const { desk } = readPosition();
  const stops: Stop[] = [];
  const pending = () => stops.filter(({ status }) => status === 'pending');
  const end = (stop: Stop, status: 'triggered' | 'cancelled') => {
    stop.status = status;
    stop.cancelWatch?.();
  };

  const add = (stop: Pick<Stop, 'stopType' | 'settings' | 'isWhole' | 'isFollowing'>) =>
    stops.push({ ...stop, id: desk.core.createId(), status: 'pending', time: desk.now() });
  const setPositionStops = (value: unknown) => {
    const newStops = parsePositionStops(value);
    for (const stopType of stopTypes) {
      const settings = newStops[stopType];
      const current = pending().find((stop) => stop.isWhole && stop.stopType === stopType);
      // Requests contain both stops, also if only one has changed.
      if (current && JSON.stringify(current.settings) === JSON.stringify(settings)) continue;
      if (current) end(current, 'cancelled');
      if (!isJsonObject(settings)) continue;
      const isFollowing = current !== undefined && keepsFollowing(current, settings);
      add({ stopType, settings, isWhole: true, isFollowing });
    }
  };
  setPositionStops(initialStops);

  const watchStop = (stop: Stop) => {
    // A new watch would lose the best price so far.
    const isFollowingAlready = stop.isFollowing && stop.cancelWatch !== undefined;
    if (isFollowingAlready) return;
    stop.cancelWatch?.();
    stop.cancelWatch = watchPositionStop(readPosition(), stop.stopType, stop.settings, {
      isFollowing: stop.isFollowing,
      onFollow: () => {
        stop.isFollowing = true;
        desk.changed();
      },
      close: (part, slippage) => {
        end(stop, 'triggered');
        close(stop.stopType, part, slippage);
      },
    });
  };
  const watch = () => {
    // Before the position is open, there is nothing to close.
    if (readPosition().book.size()) for (const stop of pending()) watchStop(stop);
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

  const toRecord = ({ id, stopType, settings, isWhole }: Stop) => ({
    ...toFlatSettings(settings),
    id,
    conf_type: stopType,
    expected_price: formatMoney(stopPriceOf(readPosition(), settings)),
    // Marks stops of the whole position.
    is_from_v2: isWhole,
  });

  return {
    /** Watches the pending stops from now on. Call it after each change of the position, on which their prices depend. */
    watch,
    /** Cancels all stops when the position is closed. */
    end: () => {
      for (const stop of pending()) end(stop, 'cancelled');
    },
    /** Pending stops of the whole position, by type. */
    whole: () => {
      const wholeStops = pending().filter(({ isWhole }) => isWhole);
      return Object.fromEntries(wholeStops.map(({ stopType, settings }) => [stopType, settings]));
    },
    /** Whether a trailing stop of the whole position follows the price. */
    isFollowing: () => pending().some(({ isWhole, isFollowing }) => isWhole && isFollowing),
    /** Pending stops for parts of the position. */
    parts: () => {
      const parts = pending().filter(({ isWhole }) => !isWhole);
      const listOf = (stopType: StopType) => parts.filter((stop) => stop.stopType === stopType).map(toRecord);
      return { profit_conf_list: listOf('profit'), loss_conf_list: listOf('loss') };
    },
    /** All stops, including triggered and cancelled ones, latest first. */
    records: () =>
      stops.toReversed().map((stop) => ({
        ...toRecord(stop),
        status: stop.status,
        create_time: stop.time,
        is_partial: !stop.isWhole,
      })),
    actions: {
      /** Replaces the stops of the whole position. Requests contain them in either field. */
      tpsl: withWatchRestart(({ tpsl, tp_sl_params = tpsl }) => setPositionStops(tp_sl_params)),
      /** Stops of parts are added, edited and canceled individually. */
      add_tpsl: withWatchRestart((body) => {
        const settings = parsePartialStop(body, desk.pair);
        const stopType = body.conf_type === 'profit' ? 'profit' : 'loss';
        add({ stopType, settings, isWhole: false, isFollowing: false });
      }),
      edit_tpsl: withWatchRestart((body) => {
        const [stop, settings] = [find(body.id), parsePartialStop(body, desk.pair)];
        stop.cancelWatch?.();
        const isFollowing = keepsFollowing(stop, settings);
        Object.assign(stop, { settings, isFollowing, cancelWatch: undefined });
      }),
      cancel_tpsl: withWatchRestart((body) => end(find(body.id), 'cancelled')),
    },
  };
};
