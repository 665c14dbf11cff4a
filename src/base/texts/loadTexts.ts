import { withinTime } from '@/network/withinTime';
import { Constants } from '@/platform/constants';
import { loadFormats } from './formatText';
import { needs } from './generated/needs';
import { packs } from './generated/packs';
import { type LanguageInfo, localeData, type Messages } from './localeData';

/** An area with pages, by its folder. */
export type TextArea = keyof typeof needs;

type Packs = Record<string, (() => Promise<{ default: Messages }>) | undefined>;
const languages = new Map<string, Packs>(Object.entries(packs));

/** The texts of the shell, the shared views and the home page are there from the start, those of areas follow. */
const wanted = new Set<string>(['first']);

/** Whether the app itself has texts in a language. */
export const isBuiltIn = (locale: string) => languages.has(locale);

/**
 * Adds what is wanted and not there yet, under the texts that a language has already. Nobody is told: what is drawn has
 * its texts.
 */
export const completeTexts = async (info: LanguageInfo): Promise<LanguageInfo> => {
  const { locale, message, held } = info;
  const missing = [...wanted].filter((area) => held && !held.has(area));
  if (!missing.length) return info;
  const own = languages.get(Constants.isDunra ? `${locale}.dunra` : locale) ?? languages.get(locale);
  const language = own ?? languages.get('en');
  const isStart = missing.every((area) => area === 'first');
  const [parts] = await Promise.all([
    Promise.all(missing.map((area) => language?.[area]?.())),
    isStart ? undefined : loadFormats(),
  ]);
  Object.assign(message, ...parts.map((part) => part?.default), { ...message });
  for (const area of missing) held?.add(area);
  return completeTexts(info);
};

/** Brings the texts that the pages of some areas can show, and waits for those that others have asked for. */
export const loadTexts = async (...areas: TextArea[]): Promise<void> => {
  for (const area of areas) for (const pack of needs[area]) wanted.add(pack);
  const info = localeData.read();
  await withinTime(completeTexts(info));
  // Another language may have come meanwhile.
  if (localeData.read() !== info) await loadTexts();
};

export const loadAllTexts = () => loadTexts(...(Object.keys(needs) as TextArea[]));
