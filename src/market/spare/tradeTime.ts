// Spare: no page uses this code at present, but it belongs to the interface of this area. It checks the trading hours of tokens
// that represent US stocks.

import { useMemo } from 'react';
import { useCloseMarketList } from '@/market/catalogue/maintenance/useMaintenance';
import { type TradeWeek, weekdays } from '@/market/tags/tradeTimeRule';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';

/** The server's trading hours are in UTC−5 all year, without daylight saving time. */
const offset = -5 * hour;

/** Weekday and time such as "09:30" in the time zone UTC−5. */
const readCalendar = (time: number) => {
  const date = new Date(time + offset);
  return { day: weekdays[date.getUTCDay()] ?? 'sun', clock: date.toISOString().slice(11, 16) };
};

export const TimeConverter = {
  /** Whether it is a weekend in UTC−5. */
  outsideOfGMTMinus5WeekDays: (time = now()): boolean => ['sat', 'sun'].includes(readCalendar(time).day),

  /** Whether a market with these trading hours is closed. */
  outsideOfGMTMinus5ParticularTime: ({ weeks }: { weeks: TradeWeek }, time = now()): boolean => {
    const { day, clock } = readCalendar(time);
    return !weeks[day]?.trade.some(({ start, end }) => start <= clock && clock < end);
  },
};

interface Options {
  /** Keys of pairs. */
  symbols: readonly string[];
  /** Keys of the pairs whose market is closed. */
  closeMarketList?: readonly string[];
}

const tradeTimesOf = (symbols: readonly string[], closed: ReadonlySet<string>) =>
  new Map(symbols.map((key) => [key, { isTradeTime: !closed.has(key) }]));

/** Whether each pair can currently be traded. */
export const useTradeTimeInfoNew = ({ symbols, closeMarketList }: Options) => ({
  tradeTimeInfoMap: useMemo(
    () => tradeTimesOf(symbols, new Set(closeMarketList)),
    [symbols, closeMarketList],
  ),
});

/** The same, but loads the list of closed markets itself. */
export const useTradeTimeInfo = ({ symbols }: Pick<Options, 'symbols'>) =>
  useTradeTimeInfoNew({ symbols, closeMarketList: useCloseMarketList() });
