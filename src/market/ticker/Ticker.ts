import { toNumberOrNaN } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A number, or its decimal string. */
type Figure = number | string;

/** An item of a ticker subscription: a pair, or all pairs of an exchange if base and quote are missing. */
export interface TickerItem {
  /** Id of the exchange. */
  market?: string;
  base?: string;
  quote?: string;
  /** UTC offset, in seconds, of the day for which `tc` is calculated. */
  tz_offset?: number;
}

/** Ticker of a pair as the server pushes it. */
export interface WireTicker {
  /** Id of the exchange. */
  e?: string;
  /** Full name. */
  n?: string;
  b: string;
  q: string;
  /** Latest price. */
  p?: Figure | null;
  /** Price of the base coin in US dollars. */
  u?: Figure | null;
  /** Change in the last 24 hours, as a fraction. */
  c?: Figure | null;
  /** Change since midnight in the requested time zone, as a fraction. */
  tc?: Figure | null;
  /** Highest price in the last 24 hours. */
  h: Figure;
  /** Lowest price in the last 24 hours. */
  l: Figure;
  /** Volume in the base coin. */
  v: Figure;
  /** Volume in the quote coin. */
  w: Figure;
}

/** Latest prices of a pair. Numbers that the server omits are `NaN`. Immutable: updates create a new object. */
export interface Ticker {
  /** Id of the exchange. */
  readonly exchange?: string;
  readonly fullName?: string;
  /** Base and quote, such as "BTC/USDT". */
  readonly symbol: string;
  readonly base: string;
  readonly quote: string;
  readonly latest: number;
  /** Price of the base coin in US dollars. */
  readonly fiat: number;
  /** Displayed change as a fraction: since midnight if a time zone is selected, otherwise in the last 24 hours. */
  readonly changePercent: number;
  readonly high: Figure;
  readonly low: Figure;
  readonly baseVol: Figure;
  readonly quoteVol: Figure;
  /** Change in the last 24 hours, as a fraction. */
  readonly ntChangePercent: number;
  /** Change since midnight in the selected time zone, as a fraction. Undefined if unknown. */
  readonly tzChangePercent?: number;
  /** Restored from the last run of the app. */
  readonly isStored?: boolean;
}

export const isWireTicker = (value: unknown): value is WireTicker =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

/**
 * Change of a pair since midnight. The version 2 socket sends it as `tc`; for version 3, it is calculated from the opening price.
 */
export interface DailyChange {
  /** The user has selected a time zone, so that tickers show this change instead of that of the last 24 hours. */
  isDisplayed: boolean;
  /** Returns the change for a given latest price, as a fraction. Undefined if unknown. */
  changeFor: (latest: number) => number | undefined;
}

/** `exchange`: id of the exchange, which the server can omit in `wire`. */
export const toTicker = (
  wire: WireTicker,
  exchange: string | undefined,
  dailyChange: DailyChange,
): Ticker => {
  const latest = toNumberOrNaN(wire.p);
  const ntChangePercent = toNumberOrNaN(wire.c);
  const tzChangePercent = dailyChange.changeFor(latest);
  const displayedChange = dailyChange.isDisplayed ? tzChangePercent : ntChangePercent;
  return {
    exchange,
    fullName: wire.n,
    symbol: `${wire.b}/${wire.q}`,
    base: wire.b,
    quote: wire.q,
    latest,
    fiat: toNumberOrNaN(wire.u),
    changePercent: displayedChange ?? ntChangePercent,
    high: wire.h,
    low: wire.l,
    baseVol: wire.v,
    quoteVol: wire.w,
    ntChangePercent,
    tzChangePercent,
  };
};
