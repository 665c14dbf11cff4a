/*
 * Renders three rows for a settings list, which open the app's settings, the support page and the
 * page about the app. Callers' props are spread last, so they replace the defaults here: an
 * `onPress` from outside replaces the navigation and, in the first row, the analytics report too.
 * Only the last row depends on loaded data, for its red dot.
 */
import Info from 'lucide-react-native/icons/info';
import LifeBuoy from 'lucide-react-native/icons/life-buoy';
import Settings from 'lucide-react-native/icons/settings';
import { Text } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { RedDot, SettingItem, type SettingItemProps, SettingItemRight } from '@/component/row/SettingItem';
import { report } from '@/network/report/analytics';
import { Constants } from '@/platform/build/constants';
import { useNewVersionAvailable } from '@/settings/version/versionHooks';

type RowProps = Partial<SettingItemProps>;

/** `login`: whether the user is signed in. Only for analytics. */
export const AppSettingItem = ({ login, ...rowProps }: RowProps & { login: boolean }) => {
  const st = useStr();
  const open = () => {
    report('my_account_setting_click', { value: login ? 'login' : 'not_login' });
    navigate('customSetting');
  };
  return (
    <SettingItem icon={Settings} title={st('app_setting_settings')} noDivider onPress={open} {...rowProps} />
  );
};

export const FaqSupportSettingItem = (rowProps: RowProps) => {
  const st = useStr();
  return (
    <SettingItem
      icon={LifeBuoy}
      title={st('account_setting_feed_back')}
      noDivider
      onPress={() => navigate('CustomSupport')}
      {...rowProps}
    />
  );
};

/** Shows the app's version, with a red dot if there is an update. */
export const AboutUsSettingItem = (rowProps: RowProps) => {
  const st = useStr();
  const { secondary } = useTheme();
  // The version file is read again whenever the page becomes active, so the dot can change on
  // return. It stays hidden until a first read succeeds, and a failed read keeps the last result.
  const hasNewVersion = useNewVersionAvailable(usePageActive());
  // With `versionName` "1.1" and `version` "2", the row shows "V1.1(2)".
  const { versionName, version } = Constants;
  return (
    <SettingItem
      icon={Info}
      title={st('account_setting_about')}
      onPress={() => navigate('AppAbout')}
      right={
        <SettingItemRight>
          <Text style={{ fontSize: 14, color: secondary }}>{`V${versionName}(${version})`}</Text>
          {hasNewVersion && <RedDot style={{ marginStart: 8 }} />}
        </SettingItemRight>
      }
      {...rowProps}
    />
  );
};
