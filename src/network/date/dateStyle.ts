import {
  type DateFormat,
  genFullFormatTemplateMap,
  hmsOptions,
  type TemplateMap,
  usualDay,
  ymdOptions,
} from './formats';

export interface DateStyle {
  lang: string;
  /** By the user; empty where the language decides. */
  chosen: TemplateMap;
  templates: Record<DateFormat, string>;
}

const styleOf = (lang: string, chosen: TemplateMap): DateStyle => {
  const day = usualDay(lang);
  return {
    lang,
    chosen,
    templates: genFullFormatTemplateMap({ YEAR_DAY: day, ...ymdOptions[day], ...chosen }),
  };
};

let style = styleOf('en', {});
const listeners = new Set<() => void>();

const change = (changed: DateStyle) => {
  style = changed;
  for (const listener of listeners) listener();
};

/** The language and the formats in which times are told. */
export const dateStyle = {
  /** Another record after each change. */
  read: () => style,
  follow: (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
  setLang: (lang: string) => change(styleOf(lang, style.chosen)),
  setFormatTemplateMap: (map: TemplateMap) => change(styleOf(style.lang, map)),
};

/** The formats that the user has chosen. */
export interface TimeFormat {
  YMDFormat?: string;
  HMSFormat?: string;
}

interface InitOptions {
  getConfig: () => TimeFormat | undefined | Promise<TimeFormat | undefined>;
}

/** Puts the stored choice in force; the built-in formats when there is none, or an unknown one. */
export const initTimeFormat = async ({ getConfig }: InitOptions) => {
  const { YMDFormat, HMSFormat } = (await getConfig()) ?? {};
  const [ymd, hms] = [YMDFormat && ymdOptions[YMDFormat], HMSFormat && hmsOptions[HMSFormat]];
  dateStyle.setFormatTemplateMap(
    ymd && hms ? { ...hms, ...ymd, YEAR_DAY: YMDFormat, HOUR_SECOND: HMSFormat } : {},
  );
};
