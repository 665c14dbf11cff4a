import { type Data, defineRecord, id, list, optionalPart, part } from '@/network/answer/fields';

/** From Sunday on, as calendars number them. */
export const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;

/** "09:30" to "16:00". A session ends on its own day: "24:00" is the following midnight. */
interface TradeSession {
  start: string;
  end: string;
}

/** A market's opening hours. A day that is left out has none. */
export type TradeWeek = Partial<Record<(typeof weekdays)[number], { trade: TradeSession[] }>>;

export interface TradeTimeRule {
  /** The zone of the hours, "UTC-5". */
  tz: string;
  weeks: TradeWeek;
}

const sessions = optionalPart(defineRecord({ trade: list(defineRecord({ start: id(), end: id() })) }));
/** As the servers tell it. */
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
  weeks: part(readTradeWeek),
});

const allDay = { trade: [{ start: '00:00', end: '24:00' }] };

export const TRADE_TIME_CONFIG_7X24_UTC_MINUS_5: TradeTimeRule = {
  tz: 'UTC-5',
  weeks: Object.fromEntries(weekdays.map((day) => [day, allDay])),
};
