import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { openAppSettings } from '@/platform/appSettings';
import { finalize } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import type { RemindUserConf } from '@/market/reminders/Reminder';
import { queryRemindUserConf, updateRemindUserConf } from '@/market/reminders/remindRequests';
import { useCheckNotificationOpen } from '@/settings/preferences/preferenceHooks';
import { ReminderSettingItemView } from './ReminderSettingItemView';
import { SignInFirst } from './SignInFirst';

const ways = ['push', 'email'] as const satisfies (keyof RemindUserConf)[];

interface State {
  conf?: RemindUserConf;
  isFailed: boolean;
}

const load = (update: (state: State) => void) => {
  const request = queryRemindUserConf().subscribe({
    next: (conf) => update({ conf, isFailed: false }),
    error: () => update({ isFailed: true }),
  });
  return () => request.unsubscribe();
};

/** Without the phone's leave no notification arrives, whatever is chosen here. */
const PhoneIsSilent = () => {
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
  const isPhoneOpen = useCheckNotificationOpen(true);
  const [{ conf, isFailed }, update] = useState<State>({ isFailed: false });
  const [attempt, setAttempt] = useState(0);
  const start = useEffectEvent((_attempt: number) => load(update));
  useEffect(() => start(attempt), [attempt]);

  if (!conf)
    return isFailed ? (
      <EmptyComponent
        text={st('reminder_settings_failed')}
        buttonText={st('common_try_again')}
        onPress={() => {
          update({ isFailed: false });
          setAttempt(attempt + 1);
        }}
        style={{ paddingTop: 72 }}
      />
    ) : (
      <FullScreenLoading />
    );
  const change = (way: keyof RemindUserConf) => {
    ProgressHud.show();
    updateRemindUserConf({ [way]: !conf[way] })
      .pipe(finalize(ProgressHud.dismiss))
      .subscribe({ next: (changed) => update({ conf: changed, isFailed: false }), error: showErrorToast });
  };
  return (
    <View style={style.list}>
      {ways.map((way) => (
        <ReminderSettingItemView
          key={way}
          item={way}
          title={st(`reminder_by_${way}`)}
          desc={st(`reminder_by_${way}_text`)}
          isOn={conf[way]}
          onSwitchPress={change}
          attachComponent={way === 'push' && conf.push && !isPhoneOpen ? <PhoneIsSilent /> : undefined}
        />
      ))}
    </View>
  );
};

/** By which ways the user wants to be told. */
export const ReminderSettingView = () => {
  const userId = useAccountInfoUserId();
  return userId ? <Preferences key={userId} /> : <SignInFirst />;
};

const styles = createStyles((t) => ({
  list: { padding: 16, gap: 12 },
  attached: { minHeight: 44, padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  attachedText: { flex: 1, fontSize: 12, lineHeight: 18, color: t.secondary },
}));
