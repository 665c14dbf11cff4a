/*
 * Lets a signed-in user switch the channels for price alerts on and off. `ReminderSettingView`
 * chooses between the sign-in prompt and `Preferences`, which loads the settings through the
 * `preferences` query and draws a row per channel. A change goes to the server first and then
 * refreshes that query, so the rows show what the server has stored.
 */
import { Text, View } from 'react-native';
import { finalize, switchMap } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { openAppSettings } from '@/platform/device/appSettings';
import { useCheckNotificationOpen } from '@/settings/preferences/preferenceHooks';
import type { RemindUserConf } from './Reminder';
import { ReminderSettingItemView } from './ReminderSettingItemView';
import { queryRemindUserConf, updateRemindUserConf } from './remindRequests';
import { SignInPrompt } from './SignInPrompt';

/**
 * `satisfies` checks that each channel is a field of the settings, and `as const` keeps the exact
 * names, from which text keys such as `reminder_by_push_text` are built.
 */
const channels = ['push', 'email'] as const satisfies (keyof RemindUserConf)[];

const preferences: ServerQuery<RemindUserConf> = {
  key: ['reminderPreferences'],
  queryFn: queryRemindUserConf,
};

/** Notice that the phone blocks notifications, with a link to its settings. */
const BlockedNotificationsNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={openAppSettings} style={style.attached}>
      <Text style={style.attachedText}>{st('reminder_phone_silent')}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const Preferences = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Checked when the page opens, and again when the user returns from the phone's settings.
  const canNotify = useCheckNotificationOpen(true);
  const { data: conf, isLoading, error, refetch } = useQuery(preferences);
  // Without settings there is no state to draw or negate, so the rows and `change` exist only
  // below this point.
  if (!conf)
    return (
      <PageLoadingOrError
        isLoading={isLoading}
        text={st('reminder_settings_failed')}
        error={error}
        onRetry={refetch}
      />
    );
  const change = (channel: keyof RemindUserConf) => {
    ProgressHud.show();
    // Sends only the negated channel: with push on and e-mail off, a press on e-mail sends `{
    // email: true }`. The answer isn't used, as the refresh reads the settings again. `finalize`
    // also runs after an error, so the progress display doesn't stay behind.
    updateRemindUserConf({ [channel]: !conf[channel] })
      .pipe(
        switchMap(() => queries.refresh(preferences.key)),
        finalize(ProgressHud.dismiss),
      )
      .subscribe({ error: showErrorToast });
  };
  // The notice needs an explicit false, as the result of the check isn't known at first. It also
  // needs push to be on, since blocked notifications don't matter otherwise.
  return (
    <View style={style.list}>
      {channels.map((channel) => (
        <ReminderSettingItemView
          key={channel}
          item={channel}
          title={st(`reminder_by_${channel}`)}
          desc={st(`reminder_by_${channel}_text`)}
          isOn={conf[channel]}
          onSwitchPress={change}
          attachComponent={
            channel === 'push' && conf.push && canNotify === false ? (
              <BlockedNotificationsNotice />
            ) : undefined
          }
        />
      ))}
    </View>
  );
};

/** Selects whether price alerts are sent as push notifications or emails. */
export const ReminderSettingView = () => {
  const userId = useAccountInfoUserId();
  // The key remounts `Preferences` when another account signs in.
  return userId ? <Preferences key={userId} /> : <SignInPrompt />;
};

const styles = createStyles((t) => ({
  list: { padding: 16, gap: 12 },
  attached: { minHeight: 44, padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  attachedText: { flex: 1, ...font.label, color: t.secondary },
}));
