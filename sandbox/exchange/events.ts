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
   * Depends on prices only, so it is searched up to the end of `playTo` at once. Others are searched up to the next action, which
   * can change their result.
   */
  isFixed?: boolean;
}
interface WatchedCondition extends Condition {
  /** The condition doesn't hold before this time. */
  checkedUntil: number;
  /** First time at which the condition holds. Undefined if not found yet. */
  hitAt?: number;
}

const keyOf = ({ pair, kind }: PriceSeries) => `${kind} ${pair.symbol}`;
const isReached = ({ side, price }: Level, low: number, high: number) =>
  side === 'below' ? low <= price : high >= price;

/**
 * Runs scheduled actions in order: at a time, or when a price reaches a level. The time only advances in `playTo`, so that
 * jumping ahead has the same result as waiting. Within the same second, timed actions run first, then price levels in the order in
 * which the price has reached them. A level that an action adds applies from the next second.
 */
export const createEvents = (market: Pick<Market, 'first' | 'priceOn'>, start: number) => {
  let time = start;
  const scheduled: ScheduledAction[] = [];
  const watched = new Set<WatchedCondition>();
  /** The keys are from `keyOf`. */
  const levelsByLine = new Map<string, LineLevels>();
  /** Lines whose levels have changed since they were last watched. */
  const changed = new Set<LineLevels>();

  const at = (due: number, act: Act): Stop => {
    const entry = { time: Math.max(due, time), act };
    const nextIndex = scheduled.findIndex((other) => other.time > entry.time);
    scheduled.splice(nextIndex < 0 ? scheduled.length : nextIndex, 0, entry);
    return () => {
      const index = scheduled.indexOf(entry);
      if (index >= 0) scheduled.splice(index, 1);
    };
  };

  /** Runs the action once, as soon as `canBeTrue` holds. Exact, as the search narrows time spans down to single seconds. */
  const when = (condition: Condition): Stop => {
    const entry: WatchedCondition = { ...condition, checkedUntil: time };
    watched.add(entry);
    return () => watched.delete(entry);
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
        changed.add(entry);
      },
      isFixed: true,
    });
  };
  const atPrice = (line: PriceSeries, side: Level['side'], price: number, act: Act): Stop => {
    const entry = levelsByLine.get(keyOf(line)) ?? { line, levels: new Set() };
    levelsByLine.set(keyOf(line), entry);
    const level = { side, price, act };
    entry.levels.add(level);
    changed.add(entry);
    return () => {
      if (entry.levels.delete(level)) changed.add(entry);
    };
  };

  /** Returns when a condition first holds; undefined if not up to `to`. Fixed ones are searched up to `target` at once. */
  const findHit = (entry: WatchedCondition, to: number, target: number): number | undefined => {
    if (entry.hitAt === undefined && entry.checkedUntil < to) {
      const end = entry.isFixed ? target : to;
      entry.hitAt = market.first(entry.lines, entry.checkedUntil, end, entry.canBeTrue);
      entry.checkedUntil = entry.hitAt ?? end;
    }
    return entry.hitAt !== undefined && entry.hitAt <= to ? entry.hitAt : undefined;
  };

  const playTo = (target: number) => {
    while (time <= target) {
      for (const entry of changed) watchLevels(entry);
      changed.clear();
      const next = scheduled[0];
      const limit = Math.min(target, next?.time ?? target);
      let firstHit = limit;
      // Conditions that hold at `firstHit`, the earliest time at which any does.
      const hits: WatchedCondition[] = [];
      for (const entry of watched) {
        const hit = findHit(entry, firstHit, target);
        if (hit === undefined) continue;
        if (hit < firstHit) hits.length = 0;
        firstHit = hit;
        hits.push(entry);
      }
      if (next && next.time <= firstHit) {
        time = Math.max(time, next.time);
        scheduled.shift();
        next.act();
        continue;
      }
      time = Math.max(time, firstHit);
      if (!hits.length) return;
      for (const entry of hits) if (watched.delete(entry)) entry.act();
    }
  };

  /**
   * Plays the past of users who are created on demand: runs `playActions` at an earlier time and advances to now. Actions of all
   * other users are suspended meanwhile, as they have already passed this time once. Afterwards, both continue together.
   */
  const replayPast = (from: number, playActions: Act) => {
    const now = time;
    const suspended = {
      scheduled: scheduled.splice(0),
      watched: [...watched],
      levelsByLine: [...levelsByLine],
      changed: [...changed],
    };
    for (const collection of [watched, levelsByLine, changed]) collection.clear();
    time = from;
    playActions();
    playTo(now);
    scheduled.push(...[...suspended.scheduled, ...scheduled.splice(0)].toSorted((a, b) => a.time - b.time));
    for (const entry of suspended.watched) watched.add(entry);
    // If both have an entry for the same line, the older one is used for new levels. The levels of the replay remain active, as
    // `watched` still contains them.
    for (const [key, entry] of suspended.levelsByLine) levelsByLine.set(key, entry);
    for (const entry of suspended.changed) changed.add(entry);
  };

  return { now: () => time, at, atPrice, when, playTo, replayPast };
};
