import { type Data, defineRecord, id, list, nested, optionalNested } from '@/network/answer/fields';

// Trading hours of pairs that aren't always traded, such as tokens of stocks.

/** In the order of `Date.getUTCDay`. */
export const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;

/** Times such as "09:30". "24:00" is the end of the day: a session can't cross midnight. */
interface TradeSession {
  start: string;
  end: string;
}

/** Trading hours by weekday. The market is closed on missing days. */
export type TradeWeek = Partial<Record<(typeof weekdays)[number], { trade: TradeSession[] }>>;

export interface TradeTimeRule {
  /** Time zone, such as "UTC-5". */
  tz: string;
  weeks: TradeWeek;
}

const sessions = optionalNested(defineRecord({ trade: list(defineRecord({ start: id(), end: id() })) }));
const readTradeWeek: (data: Data) => TradeWeek = defineRecord({
  sun: sessions,
  mon: sessions,
  tue: sessions,
  wed: sessions,
  thu: sessions,
  fri: sessions,
  sat: sessions,
});
export const readTradeTimeRule: (data: Data) => TradeTimeRule = defineRecord({
  tz: id(),
  weeks: nested(readTradeWeek),
});

const allDay = { trade: [{ start: '00:00', end: '24:00' }] };

/** For pairs that are always traded. */
export const TRADE_TIME_CONFIG_7X24_UTC_MINUS_5: TradeTimeRule = {
  tz: 'UTC-5',
  weeks: Object.fromEntries(weekdays.map((day) => [day, allDay])),
};
