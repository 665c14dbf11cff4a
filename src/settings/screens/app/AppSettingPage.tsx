/*
 * Lays out the preferences of the app as rows that show a title and, where one is passed, the
 * current value. Hooks supply these values, and the component turns ids into titles with the same
 * lists that it later offers as options. Pressing a row navigates to a page, opens a sheet or
 * opens the app's settings on the device, while haptic feedback is switched in place. Short lists
 * go through `openChoice`, which gets the title from the row, turns it back into an id and hands
 * the tapped id to a setter. The component has no `useState` of its own.
 */
import Banknote from 'lucide-react-native/icons/banknote';
import Bell from 'lucide-react-native/icons/bell';
import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import CircleDollarSign from 'lucide-react-native/icons/circle-dollar-sign';
import House from 'lucide-react-native/icons/house';
import Languages from 'lucide-react-native/icons/languages';
import Palette from 'lucide-react-native/icons/palette';
import Percent from 'lucide-react-native/icons/percent';
import SunMoon from 'lucide-react-native/icons/sun-moon';
import Vibrate from 'lucide-react-native/icons/vibrate';
import { MarketPriceType, useMarketPriceType } from '@/base/currency/marketPriceType';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ThemeName } from '@/base/theme/theme';
import { changeTheme, setThemeFollowSystem } from '@/base/theme/themeSlice';
import { Page } from '@/component/page/Page';
import { SettingItem } from '@/component/row/SettingItem';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { ChangeZone, setChangeZone, useChangeZone } from '@/market/ticker/changeZone';
import { Constants } from '@/platform/build/constants';
import { openAppSettings } from '@/platform/device/appSettings';
import {
  useCheckNotificationOpen as useAreNotificationsAllowed,
  useCurrentLanguageName as useCurrentLanguage,
  useHapticSetting,
  useThemeLocalName,
} from '@/settings/preferences/preferenceHooks';
import { useStartPages } from '@/settings/preferences/startPage';
import { useSyncCurrency } from '@/wallet/worth/accountCurrency';
import { SwitchSettingItem } from './SwitchSettingItem';

/** Browsers have neither notifications of the app nor haptic feedback. */
const isPhone = Constants.os !== 'web';

/**
 * `system` isn't a theme but the wish to follow the device, so it exists only as an option of this
 * list. `chooseTheme` has to sort it out before calling `changeTheme`, which gets real theme
 * names.
 */
type ThemeChoice = ThemeName | 'system';

/** Opens a list of options. Finds the selected one by its title, which the row displays. */
const openChoice = <Id extends string>(
  title: string,
  items: { id: Id; title: string }[],
  selectedTitle: string | undefined,
  onChoose: (id: Id) => void,
) => showChoice({ title, items, chosen: items.find((item) => item.title === selectedTitle)?.id, onChoose });

export default function AppSettingPage() {
  const st = useStr();
  const theme = useTheme();
  const haptic = useHapticSetting();
  const language = useCurrentLanguage();
  const { pages, chosen: startPage } = useStartPages();
  // If no page has the stored id, the title is undefined. The row then gets no value, and
  // `openChoice` finds no selected item, so the sheet still opens, but without a mark.
  const startPageTitle = pages.find(({ id }) => id === startPage)?.title;
  // This has to be exactly one of the titles in `themes` below, because `openChoice` compares the
  // strings. If the wording differs in one place, the sheet can't mark the current theme.
  const themeTitle = useThemeLocalName();
  const [priceType, setPriceType] = useMarketPriceType();
  const areNotificationsAllowed = useAreNotificationsAllowed(isPhone);
  // Undefined is kept apart from false: the row then gets no value, whereas a plain truth test
  // would report notifications as switched off.
  const notificationText =
    areNotificationsAllowed === undefined
      ? undefined
      : st(areNotificationsAllowed ? 'setting_switch_on' : 'setting_switch_off');

  // These lists are built inside the component because their titles need `st`. Titles within one
  // list must differ, or `openChoice` would mark the first of two equal ones.
  const themes: { id: ThemeChoice; title: string }[] = [
    { id: ThemeName.light, title: st('light_mode') },
    { id: ThemeName.dark, title: st('setting_item_night_mode') },
    { id: 'system', title: st('setting_theme_follow_system') },
  ];
  const priceTypes = [
    { id: MarketPriceType.pair, title: st('setting_prices_pair') },
    { id: MarketPriceType.fiat, title: st('setting_prices_fiat') },
  ];
  const priceTitle = priceTypes.find(({ id }) => id === priceType)?.title;
  // Period of price changes: the last 24 hours, or since midnight in the device's time zone or in UTC.
  const zones = [
    { id: ChangeZone.last24h, title: st('setting_change_last24h') },
    { id: ChangeZone.local, title: st('setting_change_local') },
    { id: ChangeZone.utc, title: st('setting_change_utc') },
  ];
  // The currency is displayed as it is stored, without a list of titles. Its sheet is imported
  // only when the row is pressed.
  const { syncCurrency } = useSyncCurrency();
  const zone = useChangeZone();
  const zoneTitle = zones.find(({ id }) => id === zone)?.title;
  // Light or dark first clears the flag for following the system and then sets the theme:
  // `ThemeName.dark` leads to `setThemeFollowSystem(false)` and `changeTheme(ThemeName.dark)`.
  // Without the first call, the flag would stay on for a user who followed the system before.
  // `system` just sets the flag, as there is no theme name to pass on.
  const chooseTheme = (choice: ThemeChoice) => {
    setThemeFollowSystem(choice === 'system');
    if (choice !== 'system') changeTheme(choice);
  };

  // Start pages bring their own `choose`, so that row looks up the page by the tapped id instead
  // of calling one common setter. The last two rows are left out on the web, where `isPhone` is
  // false.
  return (
    <Page title={st('app_setting_settings')}>
      <SettingItem
        icon={Languages}
        title={st('setting_language')}
        value={language?.title}
        onPress={() => navigate('LanguagePage')}
      />
      <SettingItem
        icon={SunMoon}
        title={st('setting_theme')}
        value={themeTitle}
        onPress={() => openChoice(st('setting_theme'), themes, themeTitle, chooseTheme)}
      />
      <SettingItem icon={Palette} title={st('setting_color')} onPress={() => navigate('ColorModePage')} />
      <SettingItem
        icon={House}
        title={st('setting_start_page')}
        value={startPageTitle}
        onPress={() =>
          openChoice(st('setting_start_page'), pages, startPageTitle, (id) =>
            pages.find((page) => page.id === id)?.choose(),
          )
        }
      />
      <SettingItem
        icon={CalendarClock}
        title={st('setting_time_format')}
        onPress={() => navigate('TimeFormatPage')}
      />
      <SettingItem
        icon={Banknote}
        title={st('setting_currency')}
        value={syncCurrency}
        onPress={() => openLazySheet(() => import('@/wallet/screens/assets/CurrencySheet'), {})}
      />
      <SettingItem
        icon={CircleDollarSign}
        title={st('setting_prices')}
        value={priceTitle}
        onPress={() => openChoice(st('setting_prices'), priceTypes, priceTitle, setPriceType)}
      />
      <SettingItem
        icon={Percent}
        title={st('setting_change')}
        value={zoneTitle}
        onPress={() => openChoice(st('setting_change'), zones, zoneTitle, setChangeZone)}
      />
      {isPhone && (
        <>
          <SettingItem
            icon={Bell}
            title={st('setting_notifications')}
            value={notificationText}
            onPress={openAppSettings}
          />
          <SwitchSettingItem
            theme={theme}
            icon={Vibrate}
            title={st('setting_haptic')}
            value={haptic.isOn}
            onValueChange={haptic.set}
          />
        </>
      )}
    </Page>
  );
}
