/*
 * Lists the languages of the app and switches to the tapped one. `useChosenLanguage` remembers the
 * tapped locale and calls `changeNewLang`; a `LANGUAGE_LOADED` action later ends the wait, with
 * the texts or without them. If the new language needs a restart, a dialog offers it. Below the
 * list are the entry for adding a language, which ends in the same `choose`, and the language of
 * announcements.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { filter, ignoreElements, tap } from 'rxjs';
import { isAction, runEffect } from '@/base/store/store';
import { changeNewLang } from '@/base/texts/AppLang';
import { LANGUAGE_LOADED, type LanguageInfo } from '@/base/texts/localeData';
import { $st, useLocale, useStr } from '@/base/texts/translate';
import { useTradeConfig } from '@/base/trade/tradeConfig';
import { AlertOb } from '@/component/alert/AlertOb';
import { Page } from '@/component/page/Page';
import { SettingItem } from '@/component/row/SettingItem';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { restart } from '@/platform/build/restart';
import { needsRestartFor } from '@/platform/device/nativeLocale';
import { useLanguageChoices } from '@/settings/preferences/preferenceHooks';
import { NoticeLanguageItem } from './NoticeLanguageItem';
import { useCustomLangSheet } from './useCustomLangSheet';

/** Asks to restart the app, as only this changes the text direction. */
const offerRestart = () =>
  AlertOb({
    title: $st('language_turn_title'),
    content: $st('language_turn_text'),
    cancelText: $st('word_later'),
    okText: $st('language_turn'),
  }).subscribe((isConfirmed) => {
    if (isConfirmed) restart();
  });

/** The current language, and the tapped one while its texts load. */
const useChosenLanguage = () => {
  const locale = useLocale();
  const [pendingLocale, setPendingLocale] = useState<string>();
  // `info` is undefined if the texts couldn't be loaded.
  const onLanguageLoaded = useEffectEvent((info?: LanguageInfo) => {
    // This takes effect with the next render, so the check of `pendingLocale` below still sees the
    // tapped locale. That check limits the restart dialog to languages chosen here, not ones
    // loaded for another reason.
    setPendingLocale(undefined);
    if (!info) toast($st('language_failed'));
    else if (pendingLocale !== undefined && needsRestartFor(info.locale)) offerRestart();
  });
  // Subscribes once for the life of the page. `onLanguageLoaded` is an effect event and so reads
  // the latest `pendingLocale` without being a dependency. `ignoreElements` makes the stream emit
  // nothing: it just listens.
  useEffect(() => {
    const subscription = runEffect((actions) =>
      actions.pipe(
        filter((action) => isAction(action, LANGUAGE_LOADED)),
        tap(({ data }) => onLanguageLoaded(data)),
        ignoreElements(),
      ),
    );
    return () => subscription.unsubscribe();
  }, []);
  const choose = (key: string) => {
    // The mark is set before the change starts. In the other order, an immediate answer would be
    // handled first and the row would then stay pending.
    setPendingLocale(key);
    changeNewLang(key);
  };
  return { locale, pendingLocale, choose };
};

export default function LanguagePage() {
  const st = useStr();
  const { locale, pendingLocale, choose } = useChosenLanguage();
  const choices = useLanguageChoices();
  // The server can hide the entry for other languages. The sister edition Dunra never has it.
  const { setting_custom_lang = true } = useTradeConfig();
  // The sheet gets `choose` as its callback, so an added language is selected just like a tapped
  // one, including the offer to restart.
  const [presentCustomLang] = useCustomLangSheet();
  return (
    <Page title={st('setting_language')}>
      <View role="radiogroup" aria-label={st('setting_language')} style={{ paddingHorizontal: 16 }}>
        {choices.map(({ key, title }) => (
          <CheckItemView
            key={key}
            data={{ id: key, title }}
            checked={key === locale}
            isPending={key === pendingLocale && key !== locale}
            onPress={() => choose(key)}
          />
        ))}
      </View>
      {setting_custom_lang && !Constants.isDunra && (
        <SettingItem
          icon={Plus}
          title={st('language_add')}
          noDivider
          onPress={() => presentCustomLang(choose)}
        />
      )}
      <NoticeLanguageItem />
    </Page>
  );
}
