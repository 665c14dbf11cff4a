import { withTimeout } from '@/network/withTimeout';
import { Constants } from '@/platform/build/constants';
import { loadFormats } from './formatText';
import { languages } from './generated/languages';
import { needs } from './generated/needs';
import { type LanguageInfo, localeData, type Messages } from './localeData';

// The texts of each language are split into packs, so that the app starts with few of them: the pack "first" has those of the first
// page. Before another part of the app opens, `loadTexts` loads the packs that it needs, in the current language.

/** A part of the app, named after its folder in the code, such as "bot". `needs` lists the packs of each. */
export type TextArea = keyof typeof needs;

interface Language {
  /** The texts of the first page. */
  first: Messages;
  /** Loaders of the other packs, by name. */
  areas: Partial<Record<string, () => Promise<{ default: Messages }>>>;
}
const loaders: Partial<Record<string, () => Promise<Language>>> = languages;

/** Names of the packs that are needed so far. */
const neededPacks = new Set<string>(['first']);

/** Whether the app contains texts in a language. */
export const isBuiltIn = (locale: string) => Object.hasOwn(loaders, locale);

const loadPack = async (locale: string, pack: string): Promise<Messages | undefined> => {
  const language = await loaders[locale]?.();
  if (pack === 'first') return language?.first;
  return (await language?.areas[pack]?.())?.default;
};

/**
 * Loads needed packs that are missing, and adds them to the language's texts. Changes the existing record, so that views don't
 * render again: the visible ones have their texts already.
 */
export const loadMissingTexts = async (info: LanguageInfo): Promise<LanguageInfo> => {
  const { locale, message, loadedPacks } = info;
  // No language is loaded yet. The first one is loaded together with all packs that are needed by then.
  if (!loadedPacks) return info;
  const missing = [...neededPacks].filter((pack) => !loadedPacks.has(pack));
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
  for (const pack of missing) loadedPacks.add(pack);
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
