import { useMemo } from 'react';
import { useCloseMarketList } from '@/market/catalogue/maintenance/useMaintenance';
import { type TradeWeek, weekdays } from '@/market/tags/tradeTimeRule';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';

// Spare: no page reads from here when stocks are traded.

const offset = -5 * hour;

/** Weekday and time of day, "09:30", on the UTC−5 calendar. */
const readCalendar = (time: number) => {
  const date = new Date(time + offset);
  return { day: weekdays[date.getUTCDay()] ?? 'sun', clock: date.toISOString().slice(11, 16) };
};

/** Reads the present moment on the calendar of the US stock markets. */
export const TimeConverter = {
  outsideOfGMTMinus5WeekDays: (time = now()): boolean => ['sat', 'sun'].includes(readCalendar(time).day),

  /** Whether a market with these hours is closed. */
  outsideOfGMTMinus5ParticularTime: ({ weeks }: { weeks: TradeWeek }, time = now()): boolean => {
    const { day, clock } = readCalendar(time);
    return !weeks[day]?.trade.some(({ start, end }) => start <= clock && clock < end);
  },
};

interface Question {
  /** Keys of pairs. */
  symbols: readonly string[];
  /** The keys of the pairs whose market is closed. */
  closeMarketList?: readonly string[];
}

const answer = (symbols: readonly string[], closed: ReadonlySet<string>) =>
  new Map(symbols.map((key) => [key, { isTradeTime: !closed.has(key) }]));

/** Which pairs trade now. */
export const useTradeTimeInfoNew = ({ symbols, closeMarketList }: Question) => ({
  tradeTimeInfoMap: useMemo(() => answer(symbols, new Set(closeMarketList)), [symbols, closeMarketList]),
});

/** The same for views that don't follow the closed markets themselves. */
export const useTradeTimeInfo = ({ symbols }: Pick<Question, 'symbols'>) =>
  useTradeTimeInfoNew({ symbols, closeMarketList: useCloseMarketList() });
