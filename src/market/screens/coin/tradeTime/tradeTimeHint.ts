import { type TradeTimeRule, type TradeWeek, weekdays } from '@/market/tags/tradeTimeRule';
import { day, hour, minute } from '@/network/clock/spans';

// Most markets never close, but tokens of stocks, for example, have trading hours. The page of such a pair shows a hint while its
// market is closed, and shortly before it opens or closes.
//
// Times in this file are shifted by the UTC offset of the market, so that UTC date functions return its local time.

/** Seconds before opening or closing at which a hint appears. */
const hintLeadTime = 1800;

export enum TradeTimeHintType {
  ClosingSoon = 'ClosingSoon',
  OpeningSoon = 'OpeningSoon',
  Closed = 'Closed',
}

export interface TradeTimeHint {
  type: TradeTimeHintType;
  /** Time until the market closes or opens. */
  countdownSeconds: number;
}

interface TimeRange {
  start: number;
  end: number;
}

/** Offset of a time zone such as "UTC-5" or "UTC+5:30", in milliseconds. Undefined for other formats. */
const parseTimezoneOffset = (zone: string): number | undefined => {
  const match = /^UTC(?:([+-])(\d{1,2})(?::(\d\d))?)?$/.exec(zone);
  if (!match) return undefined;
  const [, sign, hours = '0', minutes = '0'] = match;
  return (sign === '-' ? -1 : 1) * (Number(hours) * hour + Number(minutes) * minute);
};

const dayStartOf = (time: number) => Math.floor(time / day) * day;
const weekdayOf = (time: number) => new Date(time).getUTCDay();

/** Converts "09:30" on a given day to a time. "24:00" is the following midnight. */
const parseTimeString = (clock: string, dayTime: number): number => {
  const [hours, minutes] = clock.split(':').map(Number);
  return dayStartOf(dayTime) + (hours ?? Number.NaN) * hour + (minutes ?? Number.NaN) * minute;
};

/** Returns an empty list for invalid sessions. One across midnight is invalid: it must be entered as two, split at "24:00". */
const parseTradeInterval = (session: { start?: string; end?: string }, dayTime: number): TimeRange[] => {
  if (!session.start || !session.end || session.start === '24:00') return [];
  const [start, end] = [parseTimeString(session.start, dayTime), parseTimeString(session.end, dayTime)];
  return end > start ? [{ start, end }] : [];
};

export const getTradeIntervalsByDay = (weeks: TradeWeek, dayTime: number): TimeRange[] => {
  const trade = weeks[weekdays[weekdayOf(dayTime)] ?? 'sun']?.trade;
  return Array.isArray(trade)
    ? trade.flatMap((session) => parseTradeInterval(session, dayTime)).toSorted((a, b) => a.start - b.start)
    : [];
};

/** Midnights of this day and the next seven, so that the same weekday is included again. */
const daysFrom = (time: number) => Array.from({ length: 8 }, (_, offset) => dayStartOf(time) + offset * day);

/** Closing time of a market. Joins consecutive sessions, also across midnight. Undefined if the market never closes. */
const closingOf = (weeks: TradeWeek, { start, end: firstEnd }: TimeRange): number | undefined => {
  const sessions = daysFrom(start).flatMap((date) => getTradeIntervalsByDay(weeks, date));
  const end = sessions.reduce(
    (last, next) => (next.start <= last ? Math.max(last, next.end) : last),
    firstEnd,
  );
  return end - start < 7 * day ? end : undefined;
};

const getNextOpenSeconds = (time: number, weeks: TradeWeek): number | undefined => {
  const next = daysFrom(time)
    .flatMap((date) => getTradeIntervalsByDay(weeks, date))
    .find(({ start }) => start > time);
  return next && Math.trunc((next.start - time) / 1000);
};

type Sessions = readonly { start: string; end: string }[];

/** Each session starts when the last one ends. */
const hasNoBreak = (sessions: Sessions) =>
  sessions.every(({ start }, index) => index === 0 || sessions[index - 1]?.end === start);

const isOpenAtMidnight = (before: Sessions | undefined, after: Sessions) =>
  before?.at(-1)?.end === '24:00' && after[0]?.start === '00:00';

/**
 * Whether a market closes only for the weekend, daily at the same times, or at irregular times. The text of the hint depends on
 * this. Compares Monday to Friday.
 */
export const detectRuleType = (weeks: TradeWeek): 'continuous' | 'daily' | 'irregular' => {
  const sessions = weekdays.slice(1, 6).map((name) => weeks[name]?.trade ?? []);
  const isContinuous = sessions.every(
    (daySessions, index) =>
      (index === 0 || isOpenAtMidnight(sessions[index - 1], daySessions)) && hasNoBreak(daySessions),
  );
  if (isContinuous) return 'continuous';
  return new Set(sessions.map((daySessions) => JSON.stringify(daySessions))).size === 1
    ? 'daily'
    : 'irregular';
};

/** Returns a hint if the market is closed, or will soon open or close. `moment`: actual time in milliseconds, not shifted. */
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
    const countdownSeconds = getNextOpenSeconds(time, weeks);
    // No session follows within a week, or the next one starts within a second.
    if (!countdownSeconds) return undefined;
    const isSoon = countdownSeconds <= hintLeadTime;
    return { type: isSoon ? TradeTimeHintType.OpeningSoon : TradeTimeHintType.Closed, countdownSeconds };
  }
  const end = closingOf(weeks, session) ?? Infinity;
  const countdownSeconds = Math.trunc((end - time) / 1000);
  return countdownSeconds > 0 && countdownSeconds <= hintLeadTime
    ? { type: TradeTimeHintType.ClosingSoon, countdownSeconds }
    : undefined;
};
