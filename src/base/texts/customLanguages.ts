import { useEffect, useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { Network } from '@/network/request/Network';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { httpClient } from '@/platform/httpClient';
import { languageFolder } from '@/platform/languageFolder';
import { staticFile } from '../files/staticFile';
import type { LanguageInfo, Messages } from './localeData';

/** A language on offer beside the app's own. */
export interface LangPlug {
  l10n_locale: string;
  l10n_name: string;
}

const isMessages = (value: unknown): value is Messages =>
  isRecord(value) && Object.values(value).every((text) => typeof text === 'string');

/** A language that the user has added, with English for what it lacks; English when there is no such language. */
export const createCustomLang = async (locale: string, english: Messages): Promise<LanguageInfo> => {
  const texts = parseStored(await languageFolder.read(locale).catch(() => undefined));
  return isMessages(texts) && Object.keys(texts).length
    ? { locale, message: { ...english, ...texts } }
    : { locale: 'en', message: english };
};

const localeFile = /^([a-z]{2,3}(?:[-_][A-Za-z]{2,4})?)\.json$/;

/** The locale that a file is for: "…/texts-fr.json" is for "fr". */
const localeOf = (url: string, name?: string): string => {
  const file = name ?? new URL(url).pathname.split('/').pop()?.split('-').slice(-1)[0] ?? '';
  const locale = localeFile.exec(file)?.[1];
  if (!locale) throw new Error(`"${file}" does not name a language`);
  return locale;
};

/** Adds a language from a file of texts, and tells which one. */
export const downLangSource = async (
  url: string,
  onProgress?: (share: number) => void,
  name?: string,
): Promise<string> => {
  const locale = localeOf(url, name);
  let told = 0;
  const { data } = await httpClient.request({
    url,
    onProgress: (share) => {
      if (share - told < 0.01) return;
      told = share;
      onProgress?.(share);
    },
  });
  if (!isMessages(data)) throw new Error('This file holds no texts.');
  await languageFolder.write(locale, JSON.stringify(data));
  return locale;
};

const readPlugs = async (isInstalledOnly: boolean): Promise<LangPlug[]> => {
  const list = await firstValueFrom(Network.getCDN<LangPlug[]>(staticFile('custom_languages')));
  const plugs = Array.isArray(list) ? list : [];
  const installed = await languageFolder.list();
  return isInstalledOnly ? plugs.filter(({ l10n_locale }) => installed.includes(l10n_locale)) : plugs;
};

const followPlugs = (isInstalledOnly: boolean, onPlugs: (plugs: LangPlug[]) => void) => {
  let isWanted = true;
  readPlugs(isInstalledOnly)
    .then((plugs) => isWanted && onPlugs(plugs))
    .catch(() => {});
  return () => {
    isWanted = false;
  };
};

/** The languages on offer beside the app's own, or only those that the user has added. */
export const useLangPlugs = (isEnabled: boolean, isInstalledOnly = false) => {
  const [plugsData, setPlugs] = useState<LangPlug[]>([]);
  useEffect(
    () => (isEnabled ? followPlugs(isInstalledOnly, setPlugs) : undefined),
    [isEnabled, isInstalledOnly],
  );
  return { plugsData };
};
