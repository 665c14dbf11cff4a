import { useSyncExternalStore } from 'react';
import { dateStyle } from './dateStyle';
import { DateUtils } from './DateUtils';
import { DATE_FORMAT, type DateFormat } from './formats';

type Formatter = (time: number, format: DateFormat) => string;

let style = dateStyle.read();
let formatter: Formatter = (time, format) => DateUtils.dateFormatter(time, format);

/** Returns a new function after each change of the format, so that views render again. */
const readFormatter = (): Formatter => {
  const latest = dateStyle.read();
  if (latest !== style) formatter = (time, format) => DateUtils.dateFormatter(time, format);
  style = latest;
  return formatter;
};

/** Formats dates in views. Follows changes of the language and the time format. */
export const DateFormatter = {
  DATE_FORMAT,
  setLang: dateStyle.setLang,
  setFormatTemplateMap: dateStyle.setFormatTemplateMap,
  /** Returns one function for all formats. The hook below, with the same name, returns one per format. */
  useDateFormatter: (): Formatter => useSyncExternalStore(dateStyle.follow, readFormatter, readFormatter),
};

/** Returns one function per format, named by its first and last part: `month_minute(time)` is "01/31 14:05". */
export const useDateFormatter = () => {
  const format = DateFormatter.useDateFormatter();
  return {
    hour_millisecond: (time: number) => format(time, 'HOUR_MILLISECOND'),
    hour_minute: (time: number) => format(time, 'HOUR_MINUTE'),
    hour_second: (time: number) => format(time, 'HOUR_SECOND'),
    month_day: (time: number) => format(time, 'MONTH_DAY'),
    month_minute: (time: number) => format(time, 'MONTH_MINUTE'),
    month_minute_second: (time: number) => format(time, 'MONTH_MINUTE_SECOND'),
    year_day: (time: number) => format(time, 'YEAR_DAY'),
    year_minute: (time: number) => format(time, 'YEAR_MINUTE'),
    year_minute_week: (time: number) => format(time, 'YEAR_MINUTE_WEEK'),
    year_month: (time: number) => format(time, 'YEAR_MONTH'),
    year_second: (time: number) => format(time, 'YEAR_SECOND'),
  };
};
export type DateTexts = ReturnType<typeof useDateFormatter>;
