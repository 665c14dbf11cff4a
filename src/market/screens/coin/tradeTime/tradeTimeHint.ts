import { type TradeTimeRule, type TradeWeek, weekdays } from '@/market/tags/tradeTimeRule';
import { day, hour, minute } from '@/network/clock/spans';

// All moments here are shifted by the rule's offset: their UTC calendar is the one on the market's wall.

/** From when on it is told that a market is about to open or to close. */
const soon = 1800;

export enum TradeTimeHintType {
  ClosingSoon = 'ClosingSoon',
  OpeningSoon = 'OpeningSoon',
  Closed = 'Closed',
}

export interface TradeTimeHint {
  type: TradeTimeHintType;
  /** Until the market closes, or opens. */
  countdownSeconds: number;
}

interface Interval {
  start: number;
  end: number;
}

/** The offset of a zone such as "UTC-5" or "UTC+5:30", in milliseconds; nothing for what names no offset. */
const parseTimezoneOffset = (zone: string): number | undefined => {
  const [, sign, hours = '0', minutes = '0'] = /^UTC(?:([+-])(\d{1,2})(?::(\d\d))?)?$/.exec(zone) ?? [];
  if (!zone.startsWith('UTC') || (zone !== 'UTC' && !sign)) return undefined;
  return (sign === '-' ? -1 : 1) * (Number(hours) * hour + Number(minutes) * minute);
};

const dayStartOf = (time: number) => Math.floor(time / day) * day;
const weekdayOf = (time: number) => new Date(time).getUTCDay();

/** "09:30" on the day of a moment; "24:00" is the following midnight. */
const parseTimeString = (clock: string, onDay: number): number => {
  const [hours, minutes] = clock.split(':').map(Number);
  return dayStartOf(onDay) + (hours ?? Number.NaN) * hour + (minutes ?? Number.NaN) * minute;
};

/** A session that is empty, or written across midnight, is none. */
const parseTradeInterval = (session: { start?: string; end?: string }, onDay: number): Interval[] => {
  if (!session.start || !session.end || session.start === '24:00') return [];
  const [start, end] = [parseTimeString(session.start, onDay), parseTimeString(session.end, onDay)];
  return end > start ? [{ start, end }] : [];
};

export const getTradeIntervalsByDay = (weeks: TradeWeek, onDay: number): Interval[] => {
  const trade = weeks[weekdays[weekdayOf(onDay)] ?? 'sun']?.trade;
  return Array.isArray(trade)
    ? trade.flatMap((session) => parseTradeInterval(session, onDay)).toSorted((a, b) => a.start - b.start)
    : [];
};

const weekFrom = (time: number) => Array.from({ length: 8 }, (_, offset) => dayStartOf(time) + offset * day);

/** When the market closes. Sessions that follow on each other, also across midnight, are one; nothing if it never does. */
const closingOf = (weeks: TradeWeek, { start, end: firstEnd }: Interval): number | undefined => {
  const sessions = weekFrom(start).flatMap((date) => getTradeIntervalsByDay(weeks, date));
  const end = sessions.reduce(
    (last, next) => (next.start <= last ? Math.max(last, next.end) : last),
    firstEnd,
  );
  return end - start < 7 * day ? end : undefined;
};

const getNextOpenSeconds = (time: number, weeks: TradeWeek): number | undefined => {
  const next = weekFrom(time)
    .flatMap((date) => getTradeIntervalsByDay(weeks, date))
    .find(({ start }) => start > time);
  return next && Math.trunc((next.start - time) / 1000);
};

/** Whether a market closes for the weekend only, at the same time every day, or on some days at another. */
export const detectRuleType = (weeks: TradeWeek): 'continuous' | 'daily' | 'irregular' => {
  const sessions = weekdays.slice(1, 6).map((name) => weeks[name]?.trade ?? []);
  const runsOn = sessions.every(
    (own, place) =>
      place === 0 || (sessions[place - 1]?.at(-1)?.end === '24:00' && own[0]?.start === '00:00'),
  );
  if (runsOn) return 'continuous';
  return new Set(sessions.map((own) => JSON.stringify(own))).size === 1 ? 'daily' : 'irregular';
};

/** What there is to tell about a market's hours at a moment: that it is closed, or about to close or to open. */
export const getTradeTimeHint = (
  rule: Partial<TradeTimeRule> | undefined,
  moment: number,
): TradeTimeHint | undefined => {
  const { tz = '', weeks } = rule ?? {};
  const offset = parseTimezoneOffset(tz);
  if (!weeks || offset === undefined) return undefined;
  const time = moment + offset;
  const session = getTradeIntervalsByDay(weeks, time).find(({ start, end }) => start <= time && time < end);
  if (!session) {
    const countdownSeconds = getNextOpenSeconds(time, weeks) ?? 0;
    const type = countdownSeconds <= soon ? TradeTimeHintType.OpeningSoon : TradeTimeHintType.Closed;
    return countdownSeconds > 0 ? { type, countdownSeconds } : undefined;
  }
  const end = closingOf(weeks, session) ?? Infinity;
  const countdownSeconds = Math.trunc((end - time) / 1000);
  return countdownSeconds > 0 && countdownSeconds <= soon
    ? { type: TradeTimeHintType.ClosingSoon, countdownSeconds }
    : undefined;
};
