import { toNumberOrNaN } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A figure of the server: a number, or its decimal text. */
type Figure = number | string;

/** What the ticker channel is asked for: a pair, or with neither base nor quote a whole market. */
export interface TickerItem {
  market?: string;
  base?: string;
  quote?: string;
  /** The time zone of the day whose change is sent. */
  tz_offset?: number;
}

/** The prices of one pair, as the server pushes them. */
export interface WireTicker {
  /** The market's id. */
  e?: string;
  /** The full name. */
  n?: string;
  b: string;
  q: string;
  /** The latest price. */
  p?: Figure | null;
  /** What one base coin is worth in US dollars. */
  u?: Figure | null;
  /** The change over 24 hours, as a fraction. */
  c?: Figure | null;
  /** The change since the day's open in the time zone that was asked for, as a fraction. */
  tc?: Figure | null;
  h: Figure;
  l: Figure;
  v: Figure;
  w: Figure;
}

/** The latest prices of one pair. A record never changes: a newer one takes its place. */
export interface Ticker {
  /** The market's id. */
  readonly exchange?: string;
  readonly fullName?: string;
  /** Base and quote, joined by "/". */
  readonly symbol: string;
  readonly base: string;
  readonly quote: string;
  readonly latest: number;
  /** What one base coin is worth in US dollars. */
  readonly fiat: number;
  /** The change to show, as a fraction: since the day's open where a time zone is chosen, else over 24 hours. */
  readonly changePercent: number;
  readonly high: Figure;
  readonly low: Figure;
  readonly baseVol: Figure;
  readonly quoteVol: Figure;
  /** The change over 24 hours. */
  readonly ntChangePercent: number;
  /** The change since the day's open in the chosen time zone, where it is known. */
  readonly tzChangePercent?: number;
  /** Of an earlier run of the app. */
  readonly isStored?: boolean;
}

export const isWireTicker = (value: unknown): value is WireTicker =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

export interface DayChange {
  /** Whether the user has chosen a time zone in which a day's change is counted. */
  isChosen: boolean;
  /** The change since the day's open at the latest price. */
  at: (latest: number) => number | undefined;
}

export const toTicker = (wire: WireTicker, exchange: string | undefined, day: DayChange): Ticker => {
  const latest = toNumberOrNaN(wire.p);
  const ntChangePercent = toNumberOrNaN(wire.c);
  const tzChangePercent = day.at(latest);
  return {
    exchange,
    fullName: wire.n,
    symbol: `${wire.b}/${wire.q}`,
    base: wire.b,
    quote: wire.q,
    latest,
    fiat: toNumberOrNaN(wire.u),
    changePercent: (day.isChosen ? tzChangePercent : undefined) ?? ntChangePercent,
    high: wire.h,
    low: wire.l,
    baseVol: wire.v,
    quoteVol: wire.w,
    ntChangePercent,
    tzChangePercent,
  };
};
