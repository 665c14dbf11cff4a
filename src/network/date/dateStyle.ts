import {
  type DateFormat,
  genFullFormatTemplateMap,
  hmsOptions,
  type TemplateMap,
  defaultDateFormat,
  ymdOptions,
} from './formats';

/** How the app writes dates. Templates are texts such as "DD/MM/YYYY". */
export interface DateStyle {
  lang: string;
  /** Templates that the user has chosen. Empty if the language decides. */
  chosen: TemplateMap;
  /** By name, such as YEAR_DAY for the whole date and HOUR_SECOND for the time. */
  templates: Record<DateFormat, string>;
}

const styleOf = (lang: string, chosen: TemplateMap): DateStyle => {
  const dateFormat = defaultDateFormat(lang);
  // `ymdOptions` contains the matching templates for parts of a date, such as "MM/YYYY".
  const defaults: TemplateMap = { YEAR_DAY: dateFormat, ...ymdOptions[dateFormat] };
  return { lang, chosen, templates: genFullFormatTemplateMap({ ...defaults, ...chosen }) };
};

let style = styleOf('en', {});
const listeners = new Set<() => void>();

const change = (changed: DateStyle) => {
  style = changed;
  for (const listener of listeners) listener();
};

/** Current language and formats of dates. */
export const dateStyle = {
  /** Returns a new object after each change. */
  read: () => style,
  follow: (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
  setLang: (lang: string) => change(styleOf(lang, style.chosen)),
  setFormatTemplateMap: (map: TemplateMap) => change(styleOf(style.lang, map)),
};

/** Formats that the user has chosen, such as "DD/MM/YYYY" and "HH:mm:ss". */
export interface TimeFormat {
  YMDFormat?: string;
  HMSFormat?: string;
}

interface InitOptions {
  getConfig: () => TimeFormat | undefined | Promise<TimeFormat | undefined>;
}

/** Applies the stored formats. Uses the defaults for both date and time if one of them is missing or unknown. */
export const initTimeFormat = async ({ getConfig }: InitOptions) => {
  const { YMDFormat, HMSFormat } = (await getConfig()) ?? {};
  const [ymd, hms] = [YMDFormat && ymdOptions[YMDFormat], HMSFormat && hmsOptions[HMSFormat]];
  dateStyle.setFormatTemplateMap(
    ymd && hms ? { ...hms, ...ymd, YEAR_DAY: YMDFormat, HOUR_SECOND: HMSFormat } : {},
  );
};
