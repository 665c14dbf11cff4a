// Runs the scheduled actions of the simulated exchange.

import type { Market, PriceSeries } from '../market/market';

type Act = () => void;
/** Cancels an action that has not run yet. */
export type Stop = () => void;

interface ScheduledAction {
  /** In milliseconds, like all times here. */
  time: number;
  act: Act;
}
interface Level {
  /** `below`: reached when the price is at or below the level. */
  side: 'below' | 'above';
  price: number;
  act: Act;
}
/** All price levels of one line, which is a series of prices, such as the last prices of BTC/USDT. */
interface LineLevels {
  line: PriceSeries;
  levels: Set<Level>;
  stopWatching?: Stop;
}

/** Returns whether a condition can hold within a time span, given the lowest and highest price of each of its `lines`. */
type RangeTest = (lows: number[], highs: number[]) => boolean;

interface Condition {
  lines: PriceSeries[];
  canBeTrue: RangeTest;
  act: Act;
  /**
   * No action can change the result of `canBeTrue`: it depends on prices only. Such a condition is searched up to the end of
   * `playTo` at once, any other only up to the next action.
   */
  isPriceOnly?: boolean;
}
interface WatchedCondition extends Condition {
  /** The condition doesn't hold before this time. */
  checkedUntil: number;
  /** First time at which the condition holds. Undefined if not found yet. */
  hitAt?: number;
}

/** Everything that can still run. */
interface PendingActions {
  /** In the order of their times. */
  scheduled: ScheduledAction[];
  watched: Set<WatchedCondition>;
  /** The keys are from `keyOf`. */
  levelsByLine: Map<string, LineLevels>;
  /** Lines whose levels have changed since they were last watched. */
  changedLines: Set<LineLevels>;
}

const createPendingActions = (): PendingActions => ({
  scheduled: [],
  watched: new Set(),
  levelsByLine: new Map(),
  changedLines: new Set(),
});

/** Combines the actions that remain after a replay of the past with those that were suspended meanwhile. */
const mergeActions = (replayed: PendingActions, suspended: PendingActions): PendingActions => ({
  scheduled: [...suspended.scheduled, ...replayed.scheduled].toSorted((a, b) => a.time - b.time),
  watched: new Set([...replayed.watched, ...suspended.watched]),
  // This map only finds the entry to which new levels are added, so one entry for each line is enough. The existing levels of the
  // other one stay active, as `watched` contains its condition.
  levelsByLine: new Map([...replayed.levelsByLine, ...suspended.levelsByLine]),
  changedLines: new Set([...replayed.changedLines, ...suspended.changedLines]),
});

const keyOf = ({ pair, kind }: PriceSeries) => `${kind} ${pair.symbol}`;
const isReached = ({ side, price }: Level, low: number, high: number) =>
  side === 'below' ? low <= price : high >= price;

/**
 * Runs scheduled actions in order: at a time, or when a price reaches a level. The time only advances in `playTo`, so that
 * jumping ahead has the same result as waiting. Within the same second, timed actions run first, then price levels in the order
 * in which the price has reached them. A level that an action adds applies from the next second.
 */
export const createEvents = (market: Pick<Market, 'first' | 'priceOn'>, start: number) => {
  let time = start;
  /** Replaced by `replayPast`, so read it anew for each access. */
  let pending = createPendingActions();

  const at = (due: number, act: Act): Stop => {
    const { scheduled } = pending;
    const entry = { time: Math.max(due, time), act };
    const nextIndex = scheduled.findIndex((other) => other.time > entry.time);
    scheduled.splice(nextIndex < 0 ? scheduled.length : nextIndex, 0, entry);
    return () => {
      const index = pending.scheduled.indexOf(entry);
      if (index >= 0) pending.scheduled.splice(index, 1);
    };
  };

  /** Runs the action once, as soon as `canBeTrue` holds. Exact, as the search narrows time spans down to single seconds. */
  const when = (condition: Condition): Stop => {
    const entry: WatchedCondition = { ...condition, checkedUntil: time };
    pending.watched.add(entry);
    return () => pending.watched.delete(entry);
  };

  /** Watches all levels of a line with one condition: the nearest level on each side. */
  const watchLevels = (entry: LineLevels) => {
    const { line } = entry;
    entry.stopWatching?.();
    const levels = [...entry.levels];
    if (!levels.length) return;
    const below = Math.max(...levels.map(({ side, price }) => (side === 'below' ? price : -Infinity)));
    const above = Math.min(...levels.map(({ side, price }) => (side === 'above' ? price : Infinity)));
    entry.stopWatching = when({
      lines: [line],
      canBeTrue: ([low = 0], [high = 0]) => low <= below || high >= above,
      act: () => {
        const price = market.priceOn(line, time);
        // The price reached the most distant level first, as that was the nearest one before.
        const reached = [...entry.levels]
          .filter((level) => isReached(level, price, price))
          .toSorted((a, b) => Math.abs(b.price - price) - Math.abs(a.price - price));
        for (const level of reached) if (entry.levels.delete(level)) level.act();
        pending.changedLines.add(entry);
      },
      isPriceOnly: true,
    });
  };
  const atPrice = (line: PriceSeries, side: Level['side'], price: number, act: Act): Stop => {
    const entry = pending.levelsByLine.get(keyOf(line)) ?? { line, levels: new Set() };
    pending.levelsByLine.set(keyOf(line), entry);
    const level = { side, price, act };
    entry.levels.add(level);
    pending.changedLines.add(entry);
    return () => {
      if (entry.levels.delete(level)) pending.changedLines.add(entry);
    };
  };

  /** Continues the search for the first time at which a condition holds. */
  const searchHit = (entry: WatchedCondition, searchEnd: number) => {
    entry.hitAt = market.first(entry.lines, entry.checkedUntil, searchEnd, entry.canBeTrue);
    entry.checkedUntil = entry.hitAt ?? searchEnd;
  };

  const playTo = (target: number) => {
    while (time <= target) {
      for (const entry of pending.changedLines) watchLevels(entry);
      pending.changedLines.clear();
      const next = pending.scheduled[0];
      /** The earliest time at which any condition holds, or else that of the next action. */
      let firstHit = Math.min(target, next?.time ?? target);
      /** Conditions that hold at `firstHit`. */
      const hits: WatchedCondition[] = [];
      for (const entry of pending.watched) {
        const isSearched = entry.hitAt !== undefined || entry.checkedUntil >= firstHit;
        if (!isSearched) searchHit(entry, entry.isPriceOnly ? target : firstHit);
        const { hitAt } = entry;
        if (hitAt === undefined || hitAt > firstHit) continue;
        if (hitAt < firstHit) hits.length = 0;
        firstHit = hitAt;
        hits.push(entry);
      }
      if (next && next.time <= firstHit) {
        time = Math.max(time, next.time);
        pending.scheduled.shift();
        next.act();
        continue;
      }
      time = Math.max(time, firstHit);
      if (!hits.length) return;
      for (const entry of hits) if (pending.watched.delete(entry)) entry.act();
    }
  };

  /**
   * Plays the past of users who are created on demand: runs `playActions` at an earlier time and advances to now. Actions of all
   * other users are suspended meanwhile, as they have already passed this time once. Afterwards, both continue together.
   */
  const replayPast = (from: number, playActions: Act) => {
    const now = time;
    const suspended = pending;
    pending = createPendingActions();
    time = from;
    playActions();
    playTo(now);
    pending = mergeActions(pending, suspended);
  };

  return { now: () => time, at, atPrice, when, playTo, replayPast };
};
