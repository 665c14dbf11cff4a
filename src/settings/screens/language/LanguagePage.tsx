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
import { isTurnedByRestart } from '@/platform/device/nativeLocale';
import { useLanguageChoices } from '@/settings/preferences/preferenceHooks';
import { NoticeLanguageItem } from './NoticeLanguageItem';
import { useCustomLangSheet } from './useCustomLangSheet';

const offerRestart = () =>
  AlertOb({
    title: $st('language_turn_title'),
    content: $st('language_turn_text'),
    cancelText: $st('word_later'),
    okText: $st('language_turn'),
  }).subscribe((isWanted) => {
    if (isWanted) restart();
  });

/** The language in force, and the one that was just tapped: on a slow line its texts take a while. */
const useChosenLanguage = () => {
  const locale = useLocale();
  const [awaited, setAwaited] = useState<string>();
  const hear = useEffectEvent((info?: LanguageInfo) => {
    setAwaited(undefined);
    if (!info) toast($st('language_failed'));
    else if (awaited !== undefined && isTurnedByRestart(info.locale)) offerRestart();
  });
  useEffect(() => {
    const listening = runEffect((actions) =>
      actions.pipe(
        filter((action) => isAction(action, LANGUAGE_LOADED)),
        tap(({ data }) => hear(data)),
        ignoreElements(),
      ),
    );
    return () => listening.unsubscribe();
  }, []);
  const choose = (key: string) => {
    setAwaited(key);
    changeNewLang(key);
  };
  return { locale, awaited, choose };
};

/** In which language the app speaks. */
export default function LanguagePage() {
  const st = useStr();
  const { locale, awaited, choose } = useChosenLanguage();
  const choices = useLanguageChoices();
  const { setting_custom_lang = true } = useTradeConfig();
  const [presentCustomLang] = useCustomLangSheet();
  return (
    <Page title={st('setting_language')}>
      <View role="radiogroup" aria-label={st('setting_language')} style={{ paddingHorizontal: 16 }}>
        {choices.map(({ key, title }) => (
          <CheckItemView
            key={key}
            data={{ id: key, title }}
            checked={key === locale}
            isAwaited={key === awaited && key !== locale}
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
