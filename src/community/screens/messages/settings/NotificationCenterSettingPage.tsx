/*
 * Puts the notification settings into a scrollable page for signed-in users.
 */
import { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { NotificationCenterSettingView } from './NotificationCenterSettingView';

export default function NotificationCenterSettingPage() {
  // Added to the padding so that the last row can be scrolled clear of the screen's lower edge: an
  // inset of 34 gives 58.
  const { bottom } = useSafeAreaInsets();
  return (
    <SignedInPage title={useStr()('message_settings')}>
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <NotificationCenterSettingView />
      </ScrollView>
    </SignedInPage>
  );
}
