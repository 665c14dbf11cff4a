import { useSlice } from '@/base/store/useSlice';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { BuildConfig } from './BuildConfig';
import { formatText, type Values } from './formatText';
import type { Messages } from './generated/messages';
import { type LanguageInfo, localeData } from './localeData';
import { withDirection } from './textDirection';

type MessageId = keyof Messages;
/** Ids of texts without values. */
export type PlainMessageId = { [Id in MessageId]: Messages[Id] extends undefined ? Id : never }[MessageId];
type ValuesOf<Id extends MessageId> = Messages[Id] extends undefined ? [] : [values: Messages[Id]];

export interface Translate {
  <Id extends MessageId>(id: Id, ...values: ValuesOf<Id>): string;
  /** For ids that are only known at run time. `defaultMessage` is used if there is no such text. */
  (id: string, values: Values | undefined, defaultMessage: string): string;
}

const needsFormatting = /[{'<]/;

/** Values that every text can use. */
const appValues = (locale: string): Values => ({
  app_name: BuildConfig.getAppName(locale),
  app_short_name: BuildConfig.getAppShortName(),
  /** Domain of the website. */
  end_point: BuildConfig.getAppEndPoint(),
});

const createTranslate =
  ({ locale, message }: LanguageInfo): Translate =>
  (id: string, values?: Values, defaultMessage?: string) => {
    const found = message[id] ?? defaultMessage;
    if (found === undefined) return id;
    // For the app's other edition, Dunra: some texts contain the name of this edition instead of the placeholder.
    const text = DunraUtils.replaceVelkorWithDunra(found);
    // The prefix sets the direction of right-to-left texts. `formatText` adds it, too.
    if (!needsFormatting.test(text)) return withDirection(text, locale);
    return formatText(text, locale, { ...values, ...appValues(locale) });
  };

const translators = new WeakMap<LanguageInfo, Translate>();

const translateIn = (data: LanguageInfo): Translate => {
  const translate = translators.get(data) ?? createTranslate(data);
  translators.set(data, translate);
  return translate;
};

/** Returns a text in the current language, outside of views: `$st('withdraw_min', { coin, min })`. */
export const $st: Translate = (id: string, ...rest: unknown[]) =>
  (translateIn(localeData.read()) as (id: string, ...rest: unknown[]) => string)(id, ...rest);

/** For views, which render again when the language changes. */
export const useStr = (): Translate => translateIn(useSlice(localeData));

/** Current language, such as "zh-CN". Also called only to render again when it changes, if texts come from functions. */
export const useLocale = (): string => useSlice(localeData).locale;

/**
 * Returns a text whose id is only known at run time, such as that of an error code. Undefined if there is none. Doesn't fill in
 * placeholders: use `$st` with a default text for that.
 */
export const findText = (id: string): string | undefined => localeData.read().message[id];
