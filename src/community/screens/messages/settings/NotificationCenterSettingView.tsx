import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import {
  flipSetting,
  type MessageSetting,
  messageSettings,
  settingThing,
} from '@/community/messages/messageSettings';
import { HorizontalDivider } from '@/component/layout/lines';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { TryAgain } from '@/component/loading/TryAgain';
import { useQuery } from '@/network/query/useQuery';
import { Constants } from '@/platform/build/constants';
import { openAppSettings } from '@/platform/device/appSettings';
import { NotificationCenterSettingItemArrow } from './NotificationCenterSettingItemArrow';
import { NotificationCenterSettingItemView } from './NotificationCenterSettingItemView';

const KindRow = ({ setting }: { setting: MessageSetting }) => {
  const st = useStr();
  const { kind, isOn, isFixed } = setting;
  // While the setting is being changed, the switch shows the new state.
  const isTurning = useBusy(settingThing(kind));
  return (
    <NotificationCenterSettingItemView
      title={st(`message_center_title_${kind}`)}
      isOn={isTurning ? !isOn : isOn}
      disabled={isFixed}
      item={setting}
      onSwitchPress={(item) => void flipSetting(item)}
    />
  );
};

/** Settings of other pages: how reminders come, and whether the phone shows notices. Browsers show none. */
const furtherSettings = [
  { title: 'message_settings_reminders', open: () => navigate('ReminderSettingPage') },
  ...(Constants.os === 'web' ? [] : [{ title: 'message_settings_phone', open: openAppSettings } as const]),
] as const;

/** Which messages the user gets. */
export const NotificationCenterSettingView = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { data, isLoading, error, refetch } = useQuery(messageSettings);
  if (!data)
    return isLoading ? (
      <SkeletonRows hasIcons={false} count={8} />
    ) : (
      <TryAgain
        text={st('message_settings_failed')}
        error={error}
        onRetry={refetch}
        style={{ paddingTop: 72 }}
      />
    );
  return (
    <>
      <Text style={style.text}>{st('message_settings_text')}</Text>
      {data.map((setting) => (
        <KindRow key={setting.kind} setting={setting} />
      ))}
      <View style={style.line}>
        <HorizontalDivider />
      </View>
      {furtherSettings.map((item) => (
        <NotificationCenterSettingItemArrow
          key={item.title}
          title={st(item.title)}
          item={item}
          onPress={({ open }) => open()}
        />
      ))}
    </>
  );
};

const styles = createStyles((t) => ({
  text: { paddingHorizontal: 18, paddingVertical: 8, ...font.body, color: t.secondary },
  line: { paddingHorizontal: 18, paddingVertical: 8 },
}));
