import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { loadFormats } from './formatText';
import { languages } from './generated/languages';
import { needs } from './generated/needs';
import { type LanguageInfo, localeData, type Messages } from './localeData';

/** An area, or a section of one, by its folder. */
export type TextArea = keyof typeof needs;

/** A language contains the texts of the first page, and loads other packs later. `needs` lists the packs of each area. */
interface Language {
  first: Messages;
  /** Loaders of packs, by name. */
  areas: Partial<Record<string, () => Promise<{ default: Messages }>>>;
}
const loaders: Partial<Record<string, () => Promise<Language>>> = languages;

/** Names of the packs that are needed so far. "first" has the texts of the first page. */
const neededPacks = new Set<string>(['first']);

/** Whether the app contains texts in a language. */
export const isBuiltIn = (locale: string) => Object.hasOwn(loaders, locale);

const loadPack = async (locale: string, pack: string): Promise<Messages | undefined> => {
  const language = await loaders[locale]?.();
  if (pack === 'first') return language?.first;
  return (await language?.areas[pack]?.())?.default;
};

/**
 * Loads needed packs that are missing, and adds them to the language's texts. Doesn't cause a render: visible views have their
 * texts.
 */
export const loadMissingTexts = async (info: LanguageInfo): Promise<LanguageInfo> => {
  const { locale, message, loadedPacks } = info;
  // `loadedPacks` is undefined until the first language is loaded, together with all packs that are needed by then.
  const missing = [...neededPacks].filter((pack) => loadedPacks && !loadedPacks.has(pack));
  if (!missing.length) return info;
  const names = Constants.isDunra ? [`${locale}.dunra`, locale] : [locale];
  const language = names.find(isBuiltIn) ?? 'en';
  // The first page doesn't need the library for plurals and dates.
  const isStart = missing.every((pack) => pack === 'first');
  const [parts] = await Promise.all([
    Promise.all(missing.map((pack) => loadPack(language, pack))),
    isStart ? undefined : loadFormats(),
  ]);
  // Texts that are already there stay, such as corrected ones.
  Object.assign(message, ...parts, { ...message });
  for (const pack of missing) loadedPacks?.add(pack);
  // Further packs may have been requested in the meantime.
  return loadMissingTexts(info);
};

/** Loads the texts of some areas, and waits for those that are already loading. */
export const loadTexts = async (...areas: TextArea[]): Promise<void> => {
  for (const area of areas) for (const pack of needs[area]) neededPacks.add(pack);
  const info = localeData.read();
  await withTimeout(loadMissingTexts(info));
  // The language may have changed in the meantime.
  if (localeData.read() !== info) await loadTexts();
};
