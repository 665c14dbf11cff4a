import Plus from 'lucide-react-native/icons/plus';
import { View } from 'react-native';
import { changeNewLang } from '@/base/texts/AppLang';
import { useLocale, useStr } from '@/base/texts/translate';
import { useTradeConfig } from '@/base/tradeConfig/tradeConfig';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { Page } from '@/component/view/Page';
import { Constants } from '@/platform/constants';
import { useLanguageChoices } from '../../preferences/preferenceHooks';
import { SettingItem } from '../rows/SettingItem';
import { useCustomLangSheet } from './useCustomLangSheet';

/** In which language the app speaks. */
export default function LanguagePage() {
  const st = useStr();
  const locale = useLocale();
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
            onPress={() => changeNewLang(key)}
          />
        ))}
      </View>
      {setting_custom_lang && !Constants.isDunra && (
        <SettingItem
          icon={Plus}
          title={st('language_add')}
          noDivider
          onPress={() => presentCustomLang(changeNewLang)}
        />
      )}
    </Page>
  );
}
