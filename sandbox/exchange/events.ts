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
interface Watched {
  line: Line;
  levels: Set<Level>;
  /** No level has been reached up to here, and the next one will be at `hitAt`, if that is known. */
  seenTo: number;
  hitAt?: number;
}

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
  const watched = new Map<string, Watched>();

  const at = (due: number, act: Act): Stop => {
    const entry = { time: Math.max(due, time), act };
    const place = timed.findIndex((other) => other.time > entry.time);
    timed.splice(place < 0 ? timed.length : place, 0, entry);
    return () => {
      const index = timed.indexOf(entry);
      if (index >= 0) timed.splice(index, 1);
    };
  };

  const atPrice = (line: Line, side: Level['side'], price: number, act: Act): Stop => {
    const key = `${line.kind} ${line.pair.symbol}`;
    const entry = watched.get(key) ?? { line, levels: new Set(), seenTo: time };
    watched.set(key, entry);
    const level = { side, price, act };
    const lookAnew = () => {
      entry.seenTo = time;
      entry.hitAt = undefined;
    };
    entry.levels.add(level);
    lookAnew();
    return () => {
      if (entry.levels.delete(level)) lookAnew();
    };
  };

  /** When the price of a line reaches one of its levels, up to a time. */
  const hitOf = (entry: Watched, to: number): number | undefined => {
    if (entry.levels.size && entry.hitAt === undefined && entry.seenTo < to) {
      const levels = [...entry.levels];
      const below = Math.max(...levels.map(({ side, price }) => (side === 'below' ? price : -Infinity)));
      const above = Math.min(...levels.map(({ side, price }) => (side === 'above' ? price : Infinity)));
      entry.hitAt = market.first(
        [entry.line],
        entry.seenTo,
        to,
        ([low = 0], [high = 0]) => low <= below || high >= above,
      );
      entry.seenTo = entry.hitAt ?? to;
    }
    return entry.hitAt !== undefined && entry.hitAt <= to ? entry.hitAt : undefined;
  };

  const actOn = ({ line, levels }: Watched) => {
    const price = market.priceOn(line, time);
    const reached = [...levels]
      .filter((level) => isReached(level, price, price))
      .toSorted((a, b) => Math.abs(b.price - price) - Math.abs(a.price - price));
    for (const level of reached) if (levels.delete(level)) level.act();
  };

  const playTo = (target: number) => {
    while (time < target) {
      const next = timed[0];
      const limit = Math.min(target, next?.time ?? target);
      let first = limit;
      const hits: Watched[] = [];
      for (const entry of watched.values()) {
        const hit = hitOf(entry, first);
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
      time = first;
      for (const entry of hits) {
        entry.hitAt = undefined;
        entry.seenTo = time;
        actOn(entry);
      }
    }
  };

  return { now: () => time, at, atPrice, playTo };
};

export type Events = ReturnType<typeof createEvents>;
