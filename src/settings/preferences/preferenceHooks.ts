import { useEffect, useState } from 'react';
import { useAppActive } from '@/base/activity/useAppActive';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { AppLangConfig, type LanguageItem } from '@/base/texts/AppLangConfig';
import { useLocale, useStr } from '@/base/texts/translate';
import { type LangPlug, useLangPlugs } from '@/base/texts/useLangPlugs';
import { useTheme } from '@/base/theme/styles';
import { useThemeFollowSystem } from '@/base/theme/themeSlice';
import { useTradeConfig } from '@/base/trade/tradeConfig';
import { currentValueOf } from '@/network/store/currentValueOf';
import { Constants } from '@/platform/build/constants';
import { isNotificationAllowed } from '@/platform/otherApps/notificationPermission';

export interface LanguageChoice extends LanguageItem {
  /** The text file of a language that the user added. */
  data?: LangPlug;
}

/** The app's own languages, and those that the user added. */
export const useLanguageChoices = (): LanguageChoice[] => {
  const { setting_custom_lang = true } = useTradeConfig();
  // `true`: only languages whose texts are already on the device.
  const { plugsData } = useLangPlugs(setting_custom_lang, true);
  const appLanguages = AppLangConfig.getSupportLanguageItems();
  const custom = plugsData
    .map((data) => ({ key: data.l10n_locale, title: data.l10n_name, data }))
    .filter(({ key }) => !appLanguages.some((item) => item.key === key));
  // If the user added the selected language, it comes first. `Constants.locale` is the selected one even while its texts load.
  const isCurrent = ({ key }: LanguageChoice) => key === Constants.locale;
  return [...custom.filter(isCurrent), ...appLanguages, ...custom.filter((choice) => !isCurrent(choice))];
};

/** The current language as in the list of languages, not only its name. */
export const useCurrentLanguageName = (): LanguageChoice | undefined => {
  const locale = useLocale();
  return useLanguageChoices().find(({ key }) => key === locale);
};

export const useThemeLocalName = (): string => {
  const st = useStr();
  const { isDark } = useTheme();
  if (useThemeFollowSystem()) return st('setting_theme_follow_system');
  return isDark ? st('setting_item_night_mode') : st('light_mode');
};

/**
 * Whether the system allows notifications. Undefined until the first check ends. Checks while `check` is true, and again when the
 * user returns from the system settings.
 */
export const useCheckNotificationOpen = (check: boolean): boolean | undefined => {
  const [isOpen, setOpen] = useState<boolean>();
  const isEnabled = useAppActive() && check;
  useEffect(() => {
    if (isEnabled) void isNotificationAllowed().then(setOpen, () => setOpen(false));
  }, [isEnabled]);
  return isOpen;
};

const hapticKey = LocalStorageKey.KEY_APP_HAPTIC_FEEDBACK_OPEN;
/** Turned on by default. */
const readHaptic = () => currentValueOf(LocalStorage.getObject<boolean>(hapticKey, true)) ?? true;

/** The setting for haptic feedback. */
export const useHapticSetting = () => {
  const [isOn, setOn] = useState(readHaptic);
  const set = (next: boolean) => {
    LocalStorage.setObject(hapticKey, next);
    setOn(next);
  };
  return { isOn, set };
};
