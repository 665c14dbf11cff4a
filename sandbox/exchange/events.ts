import type { Line, Market } from '../market/market';

type Act = () => void;
/** Takes back what has not happened yet. */
export type Stop = () => void;

interface Timed {
  time: number;
  act: Act;
}
interface Level {
  side: 'below' | 'above';
  price: number;
  act: Act;
}
interface Levels {
  line: Line;
  levels: Set<Level>;
  leave?: Stop;
}

/** Whether something may hold somewhere between the lowest and the highest price of each line. */
type CanBe = (lows: number[], highs: number[]) => boolean;

interface Condition {
  lines: Line[];
  canBe: CanBe;
  act: Act;
  /** Whether the condition holds hangs on prices alone, and on nothing that somebody does. */
  isFixed?: boolean;
}
interface Watched extends Condition {
  /** Up to this time the condition has not held. It will at `hitAt`, if that is known. */
  seenTo: number;
  hitAt?: number;
}

const keyOf = ({ pair, kind }: Line) => `${kind} ${pair.symbol}`;
const isReached = ({ side, price }: Level, low: number, high: number) =>
  side === 'below' ? low <= price : high >= price;

/**
 * What will happen, in its order: at a time, or when a price gets to a level. Time stands still until `playTo` moves it, so
 * a second and a month are the same to everybody who waits. Within a second come timed acts first, then levels, the nearest
 * first; a level that an act sets counts from the next second.
 */
export const createEvents = (market: Pick<Market, 'first' | 'priceOn'>, start: number) => {
  let time = start;
  const timed: Timed[] = [];
  const watched = new Set<Watched>();
  const lines = new Map<string, Levels>();
  /** Lines whose levels have changed since they were last followed. */
  const changed = new Set<Levels>();

  const at = (due: number, act: Act): Stop => {
    const entry = { time: Math.max(due, time), act };
    const place = timed.findIndex((other) => other.time > entry.time);
    timed.splice(place < 0 ? timed.length : place, 0, entry);
    return () => {
      const index = timed.indexOf(entry);
      if (index >= 0) timed.splice(index, 1);
    };
  };

  /** Acts as soon as something holds for the prices of some lines; exact, since it is asked about single seconds last. */
  const when = (condition: Condition): Stop => {
    const entry: Watched = { ...condition, seenTo: time };
    watched.add(entry);
    return () => watched.delete(entry);
  };

  /** All levels of a line are followed together, by the nearest on each side. */
  const followLevels = (entry: Levels) => {
    const { line } = entry;
    entry.leave?.();
    const levels = [...entry.levels];
    if (!levels.length) return;
    const below = Math.max(...levels.map(({ side, price }) => (side === 'below' ? price : -Infinity)));
    const above = Math.min(...levels.map(({ side, price }) => (side === 'above' ? price : Infinity)));
    entry.leave = when({
      lines: [line],
      canBe: ([low = 0], [high = 0]) => low <= below || high >= above,
      act: () => {
        const price = market.priceOn(line, time);
        const reached = [...entry.levels]
          .filter((level) => isReached(level, price, price))
          .toSorted((a, b) => Math.abs(b.price - price) - Math.abs(a.price - price));
        for (const level of reached) if (entry.levels.delete(level)) level.act();
        changed.add(entry);
      },
      isFixed: true,
    });
  };
  const atPrice = (line: Line, side: Level['side'], price: number, act: Act): Stop => {
    const entry = lines.get(keyOf(line)) ?? { line, levels: new Set() };
    lines.set(keyOf(line), entry);
    const level = { side, price, act };
    entry.levels.add(level);
    changed.add(entry);
    return () => {
      if (entry.levels.delete(level)) changed.add(entry);
    };
  };

  /** When a watch is due, up to a time. A fixed one looks on to the target at once, whatever happens before. */
  const hitOf = (entry: Watched, to: number, target: number): number | undefined => {
    if (entry.hitAt === undefined && entry.seenTo < to) {
      const end = entry.isFixed ? target : to;
      entry.hitAt = market.first(entry.lines, entry.seenTo, end, entry.canBe);
      entry.seenTo = entry.hitAt ?? end;
    }
    return entry.hitAt !== undefined && entry.hitAt <= to ? entry.hitAt : undefined;
  };

  const playTo = (target: number) => {
    while (time <= target) {
      for (const entry of changed) followLevels(entry);
      changed.clear();
      const next = timed[0];
      const limit = Math.min(target, next?.time ?? target);
      let first = limit;
      const hits: Watched[] = [];
      for (const entry of watched) {
        const hit = hitOf(entry, first, target);
        if (hit === undefined) continue;
        if (hit < first) hits.length = 0;
        first = hit;
        hits.push(entry);
      }
      if (next && next.time <= first) {
        time = Math.max(time, next.time);
        timed.shift();
        next.act();
        continue;
      }
      time = Math.max(time, first);
      if (!hits.length) return;
      for (const entry of hits) if (watched.delete(entry)) entry.act();
    }
  };

  /**
   * Catches up with those whom nobody has asked about so far: from a time up to now, without all others, who have been
   * there already. From now on everybody goes on together.
   */
  const recall = (from: number, begin: Act) => {
    const now = time;
    const others = {
      timed: timed.splice(0),
      watched: [...watched],
      lines: [...lines],
      changed: [...changed],
    };
    for (const own of [watched, lines, changed]) own.clear();
    time = from;
    begin();
    playTo(now);
    timed.push(...[...others.timed, ...timed.splice(0)].toSorted((a, b) => a.time - b.time));
    for (const entry of others.watched) watched.add(entry);
    for (const [key, entry] of others.lines) lines.set(key, entry);
    for (const entry of others.changed) changed.add(entry);
  };

  return { now: () => time, at, atPrice, when, playTo, recall };
};
