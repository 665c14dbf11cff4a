/*
 * Shows a bar with a button that opens the app's system settings and a cross that dismisses it.
 * Two things decide whether it appears: a flag kept in storage, and a query for the system
 * permission, which is enabled only while the page is active and the bar hasn't been closed.
 * Closing writes the flag to storage for later mounts and to the state for this one, so the bar
 * goes at once.
 */
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useQuery } from '@/network/query/useQuery';
import { StorageUtils } from '@/network/store/StorageUtils';
import { openAppSettings } from '@/platform/device/appSettings';
import { isNotificationAllowed } from '@/platform/otherApps/notificationPermission';

const closedKey = 'KEY_NOTIFICATION_TIP_CLOSED';

/** Notice that the system blocks the app's notifications. Hidden once they are allowed, or after the user has closed it. */
export const NotificationTip = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { link } = useTheme();
  // The initializer is passed as a function, so storage is read on the first render only.
  const [isClosed, setClosed] = useState(() => StorageUtils.getBoolean(closedKey));
  // Checked again when the user returns from the system settings.
  const enabled = usePageActive() && !isClosed;
  const { data: isAllowed } = useQuery({ key: ['noticesAllowed'], queryFn: isNotificationAllowed, enabled });
  // `isAllowed` is undefined until the query has an answer. The strict comparison with false keeps
  // the bar from flashing up while the permission is still unknown.
  if (isClosed || isAllowed !== false) return null;
  const close = () => {
    StorageUtils.setBoolean(closedKey, true);
    setClosed(true);
  };
  return (
    <View role="status" style={style.bar}>
      <Text style={style.text}>{st('message_tip')}</Text>
      <TouchableOpacity role="button" hitSlop={8} onPress={openAppSettings} style={style.button}>
        <Text style={style.buttonText}>{st('word_turn_on')}</Text>
      </TouchableOpacity>
      <TouchableOpacity aria-label={st('common_close')} onPress={close} style={style.close}>
        <X size={16} color={link} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginVertical: 8,
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.primaryL1,
  },
  text: { flex: 1, paddingVertical: 12, ...font.label, color: t.link },
  button: { marginStart: 12, paddingHorizontal: 12, borderRadius: corner.control, backgroundColor: t.action },
  buttonText: { fontSize: 12, lineHeight: 28, fontWeight: '600', color: t.whiteFont },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
