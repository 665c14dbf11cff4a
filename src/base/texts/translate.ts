import { useSlice } from '@/base/store/useSlice';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { BuildConfig } from './BuildConfig';
import { directionOf, formatText, type Values } from './formatText';
import type { Messages } from './generated/messages';
import { type LanguageInfo, localeData } from './localeData';

type MessageId = keyof Messages;
/** The texts that need no values. */
export type PlainMessageId = { [Id in MessageId]: Messages[Id] extends undefined ? Id : never }[MessageId];
type ValuesOf<Id extends MessageId> = Messages[Id] extends undefined ? [] : [values: Messages[Id]];

export interface Translate {
  <Id extends MessageId>(id: Id, ...values: ValuesOf<Id>): string;
  /** A text whose id is only known at run time, with the one that stands in where there is none. */
  (id: string, values: Values | undefined, defaultMessage: string): string;
}

const needsFormatting = /[{'<]/;

/** What every text can name. */
const appValues = (locale: string): Values => ({
  app_name: BuildConfig.getAppName(locale),
  app_short_name: BuildConfig.getAppShortName(),
  end_point: BuildConfig.getAppEndPoint(),
});

const createTranslate =
  ({ locale, message }: LanguageInfo): Translate =>
  (id: string, values?: Values, defaultMessage?: string) => {
    const found = message[id] ?? defaultMessage;
    if (found === undefined) return id;
    // Not every text names the app by its placeholder.
    const text = DunraUtils.replaceVelkorWithDunra(found);
    if (!needsFormatting.test(text)) return directionOf(text, locale) + text;
    return formatText(text, locale, { ...values, ...appValues(locale) });
  };

const translators = new WeakMap<LanguageInfo, Translate>();

const translateIn = (data: LanguageInfo): Translate => {
  const translate = translators.get(data) ?? createTranslate(data);
  translators.set(data, translate);
  return translate;
};

/** A text in the current language, for code outside views: `$st('withdraw_min', { coin, min })`. */
export const $st: Translate = (id: string, ...rest: unknown[]) =>
  (translateIn(localeData.read()) as (id: string, ...rest: unknown[]) => string)(id, ...rest);

/** The same for views, which are drawn again when the language changes. */
export const useStr = (): Translate => translateIn(useSlice(localeData));

/** The language in force: "zh-CN". Views whose words are written by functions call it for that alone: to be drawn again. */
export const useLocale = (): string => useSlice(localeData).locale;

/** A text whose id is only known at run time, like that of a server's error code; nothing when there is none. */
export const findText = (id: string): string | undefined => localeData.read().message[id];
