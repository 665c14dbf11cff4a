import { now } from '@/network/clock/now';
import { day, hour, minute, second } from '@/network/clock/spans';
import { leftToRight } from '@/platform/device/isRTL';
import { dateStyle } from './dateStyle';
import { type DateFormat, genFullFormatTemplateMap } from './formats';

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Placeholders of templates, in the device's time zone. If one begins with another, the longer one must come first. */
const letters: Record<string, (date: Date, lang: string) => string> = {
  YYYY: (date) => String(date.getFullYear()),
  MM: (date) => twoDigits(date.getMonth() + 1),
  DD: (date) => twoDigits(date.getDate()),
  HH: (date) => twoDigits(date.getHours()),
  hh: (date) => twoDigits(date.getHours() % 12 || 12),
  mm: (date) => twoDigits(date.getMinutes()),
  ss: (date) => twoDigits(date.getSeconds()),
  SSS: (date) => String(date.getMilliseconds()).padStart(3, '0'),
  A: (date) => (date.getHours() < 12 ? 'AM' : 'PM'),
  ddd: (date, lang) => date.toLocaleDateString(lang.replace('_', '-'), { weekday: 'short' }),
};
const anyLetters = new RegExp(Object.keys(letters).join('|'), 'g');

/** Splits a duration into its parts, rounded down. */
const getTimeLasting = (ms: number) => ({
  day: Math.floor(ms / day),
  hour: Math.floor((ms % day) / hour),
  minute: Math.floor((ms % hour) / minute),
  second: Math.floor((ms % minute) / second),
});

/** Names a time zone by the minutes that it is ahead of UTC, such as "UTC+5:30". */
const zoneName = (minutes: number): string => {
  const size = Math.abs(minutes);
  const rest = size % 60 ? `:${twoDigits(size % 60)}` : '';
  return minutes ? `UTC${minutes < 0 ? '-' : '+'}${Math.floor(size / 60)}${rest}` : 'UTC';
};

const minutesPerDay = 1440;

interface LatestOnline {
  onlineAt?: number;
  $st: (id: string, values?: Record<string, number>) => string;
}

/** Formats times and durations in the app's language and formats. Unknown values read "--". */
export const DateUtils = {
  setLang: dateStyle.setLang,
  setFormatTemplateMap: dateStyle.setFormatTemplateMap,
  genFullFormatTemplateMap,

  dateFormatter: (time: number, format: DateFormat, { lang, templates } = dateStyle.read()): string => {
    const date = new Date(time);
    if (Number.isNaN(date.getTime())) return '--';
    const text = templates[format].replace(anyLetters, (part) => letters[part]?.(date, lang) ?? part);
    // In right-to-left texts, the time would otherwise precede the date.
    return leftToRight(text, lang);
  },

  getTimeLasting,
  /** Like `getTimeLasting`, with two digits for each part. Negative durations count as 0. */
  getFormatTimeLasting: (ms: number) => {
    const parts = getTimeLasting(ms > 0 ? ms : 0);
    return {
      day: twoDigits(parts.day),
      hour: twoDigits(parts.hour),
      minute: twoDigits(parts.minute),
      second: twoDigits(parts.second),
    };
  },

  /**
   * Converts an hour in the time zone `offset` hours ahead of UTC to local time: the hour from 0 to 23, a text such as "13:30",
   * and the name of the local time zone. `time` selects summer or winter time. Default: now.
   */
  getLocalHourAndZone: (atHour: number, offset: number, time = Date.now()) => {
    const localOffset = -new Date(time).getTimezoneOffset();
    const minutes = (atHour - offset) * 60 + localOffset;
    // The local time can be on the day before or after. `%` keeps the sign, so a day is added to negative minutes.
    const minutesOfDay = ((minutes % minutesPerDay) + minutesPerDay) % minutesPerDay;
    const localHour = Math.floor(minutesOfDay / 60);
    const localTime = `${localHour}:${twoDigits(minutesOfDay % 60)}`;
    return { localHour, localTime, zone: zoneName(localOffset) };
  },
  /** Whole days until a time, negative if it has passed. */
  getDiffNowDays: (time: number) => Math.trunc((time - now()) / day),

  /** Formats the milliseconds of a countdown, such as "26:04:05". Negative values are shown as 0. */
  FormatSeconds: (ms: number): string => {
    if (Number.isNaN(ms)) return '--';
    const left = Math.max(ms, 0);
    return [Math.floor(left / hour), Math.floor((left % hour) / minute), Math.floor((left % minute) / second)]
      .map(twoDigits)
      .join(':');
  },

  /** Time since a pair was listed. Empty if it is unknown. */
  formatOnlieAtToLatest: ({ onlineAt, $st: st }: LatestOnline): string => {
    if (!onlineAt) return '';
    const age = now() - onlineAt;
    if (age < minute) return st('meme.market.latest.online.at.seconds');
    if (age < hour) return st('meme.market.latest.online.at.minutes', { minutes: Math.floor(age / minute) });
    if (age < day) return st('meme.market.latest.online.at.hours', { hours: Math.floor(age / hour) });
    return st('meme.market.latest.online.at.days', { days: Math.floor(age / day) });
  },
};
