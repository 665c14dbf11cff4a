import { useEffect, useState } from 'react';
import {
  catchError,
  EMPTY,
  filter,
  firstValueFrom,
  from,
  ignoreElements,
  startWith,
  switchMap,
  tap,
} from 'rxjs';
import { isAction, runEffect } from '@/base/store/store';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { isAddableLanguage } from '@/platform/build/languages';
import { languageFolder } from '@/platform/store/languageFolder';
import { LANGUAGE_LOADED } from './localeData';

/** A language that users can add. */
export interface LangPlug {
  l10n_locale: string;
  l10n_name: string;
}

const isPlug = (value: unknown): value is LangPlug =>
  isRecord(value) && typeof value.l10n_locale === 'string' && typeof value.l10n_name === 'string';

const readOffered = async (): Promise<LangPlug[]> => {
  const list = await firstValueFrom(Network.getCDN(staticFile('custom_languages')));
  return Array.isArray(list) ? list.filter(isPlug) : [];
};

/** Name of a language in that language. */
const ownName = async (locale: string): Promise<string> => {
  const { default: names }: { default: Record<string, string> } =
    await import('./generated/intl/languageNames.json');
  return names[locale.split('-', 1)[0] ?? ''] ?? locale;
};

/** Languages that the user has added, also if the exchange no longer offers them, or the request fails. */
const readInstalled = async (): Promise<LangPlug[]> => {
  // Earlier versions also accepted variants of the app's own languages.
  const locales = (await languageFolder.list()).filter(isAddableLanguage);
  if (!locales.length) return [];
  const offered = await readOffered().catch((): LangPlug[] => []);
  const plugs = locales.map(
    async (locale) =>
      offered.find(({ l10n_locale }) => l10n_locale === locale) ?? {
        l10n_locale: locale,
        l10n_name: await ownName(locale),
      },
  );
  return Promise.all(plugs);
};

/** Loads the list, and again after each change of the language, as one may have been added. */
const followPlugs = (read: () => Promise<LangPlug[]>, onPlugs: (plugs: LangPlug[]) => void) =>
  runEffect((actions) =>
    actions.pipe(
      filter((action) => isAction(action, LANGUAGE_LOADED)),
      startWith(undefined),
      switchMap(() => from(read()).pipe(catchError(() => EMPTY))),
      tap(onPlugs),
      ignoreElements(),
    ),
  );

/** Languages that users can add, or only those that they have added. */
export const useLangPlugs = (isEnabled: boolean, isInstalledOnly = false) => {
  const [plugsData, setPlugs] = useState<LangPlug[]>([]);
  useEffect(() => {
    if (!isEnabled) return undefined;
    const following = followPlugs(isInstalledOnly ? readInstalled : readOffered, setPlugs);
    return () => following.unsubscribe();
  }, [isEnabled, isInstalledOnly]);
  return { plugsData };
};
