import { stringEnum } from '@/network/stringEnum';
import { languages } from '@/platform/build/languages';

/**
 * Names of the formats, by their first and last part: MONTH_MINUTE is "01/31 14:05". The user's settings determine their
 * templates.
 */
export const DATE_FORMAT = stringEnum(
  'HOUR_MILLISECOND',
  'HOUR_MINUTE',
  'HOUR_SECOND',
  'MONTH_DAY',
  'MONTH_MINUTE',
  'MONTH_MINUTE_SECOND',
  'YEAR_DAY',
  'YEAR_MINUTE',
  'YEAR_MINUTE_WEEK',
  'YEAR_MONTH',
  'YEAR_SECOND',
);
export type DateFormat = keyof typeof DATE_FORMAT;
export type TemplateMap = Partial<Record<DateFormat, string>>;

/** Further templates for each date format that the user can choose. The date format itself is the template of YEAR_DAY. */
export const ymdOptions: Record<string, TemplateMap> = {
  'YYYY/MM/DD': { MONTH_DAY: 'MM/DD', YEAR_MONTH: 'YYYY/MM' },
  'YYYY-MM-DD': { MONTH_DAY: 'MM-DD', YEAR_MONTH: 'YYYY-MM' },
  'MM/DD/YYYY': { MONTH_DAY: 'MM/DD', YEAR_MONTH: 'MM/YYYY' },
  'DD/MM/YYYY': { MONTH_DAY: 'DD/MM', YEAR_MONTH: 'MM/YYYY' },
  'DD.MM.YYYY': { MONTH_DAY: 'DD.MM.', YEAR_MONTH: 'MM.YYYY' },
};

/** Default date format of a language. */
export const defaultDateFormat = (lang: string): string => languages[lang]?.day ?? 'YYYY/MM/DD';

/** Further templates for each time format that the user can choose. The time format itself is the template of HOUR_SECOND. */
export const hmsOptions: Record<string, TemplateMap> = {
  'HH:mm:ss': { HOUR_MINUTE: 'HH:mm', HOUR_MILLISECOND: 'HH:mm:ss.SSS' },
  'hh:mm:ss A': { HOUR_MINUTE: 'hh:mm A', HOUR_MILLISECOND: 'hh:mm:ss.SSS A' },
};

/** Adds the missing templates: defaults, and combinations of date and time. */
export const genFullFormatTemplateMap = (partial: TemplateMap): Record<DateFormat, string> => {
  const parts = {
    YEAR_DAY: 'YYYY/MM/DD',
    HOUR_SECOND: 'HH:mm:ss',
    ...ymdOptions['YYYY/MM/DD'],
    ...hmsOptions['HH:mm:ss'],
    ...partial,
  };
  const { YEAR_DAY, MONTH_DAY = '', YEAR_MONTH = '', HOUR_SECOND, HOUR_MINUTE = '' } = parts;
  return {
    YEAR_MONTH,
    MONTH_DAY,
    HOUR_MINUTE,
    // Only needed for the type: `parts` always contains it.
    HOUR_MILLISECOND: '',
    MONTH_MINUTE: `${MONTH_DAY} ${HOUR_MINUTE}`,
    MONTH_MINUTE_SECOND: `${MONTH_DAY} ${HOUR_SECOND}`,
    YEAR_MINUTE: `${YEAR_DAY} ${HOUR_MINUTE}`,
    YEAR_MINUTE_WEEK: `${YEAR_DAY} ${HOUR_MINUTE} ddd`,
    YEAR_SECOND: `${YEAR_DAY} ${HOUR_SECOND}`,
    ...parts,
  };
};
