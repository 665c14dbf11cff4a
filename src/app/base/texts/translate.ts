import { IntlMessageFormat } from 'intl-messageformat';
import { useSlice } from '../store/useSlice';
import type { Messages } from './generated/messages';
import { type LocaleData, localeData } from './localeData';

type MessageId = keyof Messages;
/** The texts that need no values. */
export type PlainMessageId = { [Id in MessageId]: Messages[Id] extends undefined ? Id : never }[MessageId];
type ValuesOf<Id extends MessageId> = Messages[Id] extends undefined ? [] : [values: Messages[Id]];
export type Translate = <Id extends MessageId>(id: Id, ...values: ValuesOf<Id>) => string;

const needsFormatting = /[{'<]/;

const createTranslate = ({ locale, message }: LocaleData): Translate => {
  const formats = new Map<string, IntlMessageFormat>();
  return (id, ...[values]) => {
    const text = message[id];
    if (text === undefined) return id;
    if (!needsFormatting.test(text)) return text;
    const format = formats.get(id) ?? new IntlMessageFormat(text, locale, undefined, { ignoreTag: true });
    formats.set(id, format);
    return String(format.format(values));
  };
};

const translators = new WeakMap<LocaleData, Translate>();

const translateIn = (data: LocaleData): Translate => {
  const translate = translators.get(data) ?? createTranslate(data);
  translators.set(data, translate);
  return translate;
};

/** A text in the current language, for code outside views: `$st('withdraw_min', { coin, min })`. */
export const $st: Translate = (id, ...values) => translateIn(localeData.read())(id, ...values);

/** The same for views, which are drawn again when the language changes. */
export const useStr = (): Translate => translateIn(useSlice(localeData));

/** A text whose id is only known at run time, like that of a server's error code; nothing when there is none. */
export const findText = (id: string): string | undefined => localeData.read().message[id];
