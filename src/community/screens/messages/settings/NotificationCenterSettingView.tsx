/*
 * Loads the message settings and shows a switch row for each, followed by rows that lead to
 * related settings. A tap on a switch goes to `toggleSetting`, and while the lock under
 * `settingLockKey` is held, the row shows the opposite of the loaded value. The rows keep no state
 * of their own: after the lock is released they show what the query holds, so a rejected change
 * turns the switch back.
 */
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import {
  type MessageSetting,
  messageSettings,
  settingLockKey,
  toggleSetting,
} from '@/community/messages/messageSettings';
import { HorizontalDivider } from '@/component/layout/lines';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { useQuery } from '@/network/query/useQuery';
import { Constants } from '@/platform/build/constants';
import { openAppSettings } from '@/platform/device/appSettings';
import { NotificationCenterSettingItemArrow } from './NotificationCenterSettingItemArrow';
import { NotificationCenterSettingItemView } from './NotificationCenterSettingItemView';

/**
 * A component of its own because `useBusy` is a hook: it has to be called once per setting, which
 * the `map` below couldn't do for a list whose length may change.
 */
const TypeRow = ({ setting }: { setting: MessageSetting }) => {
  const st = useStr();
  const { type, isOn, isFixed } = setting;
  // During the change, the switch already shows the new state.
  const isChanging = useBusy(settingLockKey(type));
  return (
    <NotificationCenterSettingItemView
      title={st(`message_center_title_${type}`)}
      isOn={isChanging ? !isOn : isOn}
      disabled={isFixed}
      item={setting}
      onSwitchPress={(item) => void toggleSetting(item)}
    />
  );
};

/** Links to the settings for price alerts and, on phones, to the system's notification settings. */
const otherSettings = [
  { title: 'message_settings_reminders', open: () => navigate('ReminderSettingPage') },
  ...(Constants.os === 'web' ? [] : [{ title: 'message_settings_phone', open: openAppSettings } as const]),
] as const;

/** Lets the user choose which types of messages to receive. */
export const NotificationCenterSettingView = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { data, isLoading, error, refetch } = useQuery(messageSettings);
  // As long as there is data, neither a running load nor an error replaces the rows. The skeleton
  // and the retry view are only for the time when there is nothing to show.
  if (!data)
    return isLoading ? (
      <SkeletonRows hasIcons={false} count={8} />
    ) : (
      <InlineRetry error={error} onRetry={refetch} style={{ paddingTop: 72 }} />
    );
  return (
    <>
      {data.map((setting) => (
        <TypeRow key={setting.type} setting={setting} />
      ))}
      <View style={style.line}>
        <HorizontalDivider />
      </View>
      {otherSettings.map((item) => (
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

const styles = createStyles(() => ({
  line: { paddingHorizontal: 18, paddingVertical: 8 },
}));
