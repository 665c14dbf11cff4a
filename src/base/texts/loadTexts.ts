import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { loadFormats } from './formatText';
import { languages } from './generated/languages';
import { needs } from './generated/needs';
import { type LanguageInfo, localeData, type Messages } from './localeData';

/** An area with pages, by its folder. */
export type TextArea = keyof typeof needs;

/** A language comes with the texts of the first page, and knows where those of the areas are. */
interface Language {
  first: Messages;
  areas: Partial<Record<string, () => Promise<{ default: Messages }>>>;
}
const loaders: Partial<Record<string, () => Promise<Language>>> = languages;

/** The texts of the shell, the shared views and the home page are there from the start, those of areas follow. */
const wanted = new Set<string>(['first']);

/** Whether the app itself has texts in a language. */
export const isBuiltIn = (locale: string) => Object.hasOwn(loaders, locale);

const loadPack = async (locale: string, area: string): Promise<Messages | undefined> => {
  const language = await loaders[locale]?.();
  return area === 'first' ? language?.first : (await language?.areas[area]?.())?.default;
};

/**
 * Adds what is wanted and not there yet, under the texts that a language has already. Nobody is told: what is drawn has
 * its texts.
 */
export const completeTexts = async (info: LanguageInfo): Promise<LanguageInfo> => {
  const { locale, message, held } = info;
  const missing = [...wanted].filter((area) => held && !held.has(area));
  if (!missing.length) return info;
  const names = Constants.isDunra ? [`${locale}.dunra`, locale] : [locale];
  const language = names.find(isBuiltIn) ?? 'en';
  const isStart = missing.every((area) => area === 'first');
  const [parts] = await Promise.all([
    Promise.all(missing.map((area) => loadPack(language, area))),
    isStart ? undefined : loadFormats(),
  ]);
  Object.assign(message, ...parts, { ...message });
  for (const area of missing) held?.add(area);
  return completeTexts(info);
};

/** Brings the texts that the pages of some areas can show, and waits for those that others have asked for. */
export const loadTexts = async (...areas: TextArea[]): Promise<void> => {
  for (const area of areas) for (const pack of needs[area]) wanted.add(pack);
  const info = localeData.read();
  await withTimeout(completeTexts(info));
  // Another language may have come meanwhile.
  if (localeData.read() !== info) await loadTexts();
};
