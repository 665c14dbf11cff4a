/*
 * Lists the ways to get help: chat, mail or website, FAQ and a network check. Build constants
 * decide which contact rows appear, and the host configuration supplies the web addresses. Rows
 * either navigate inside the app or hand an address to `openUrl`, whose failures end in a toast.
 */
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import Globe from 'lucide-react-native/icons/globe';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Wifi from 'lucide-react-native/icons/wifi';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { Page } from '@/component/page/Page';
import { SettingItem } from '@/component/row/SettingItem';
import { toastError } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { openUrl } from '@/platform/otherApps/openUrl';

export default function SupportPage() {
  const st = useStr();
  // Decides between two rows: with an address the mail row is shown, without one the website row
  // takes its place, so one of them is always there.
  const mail = Constants.getCustomerServiceEmail();
  // Serves both as the row's title and as the parameters of the `webview` route.
  const faq = { url: `${getHostConfig().webHost}/faq`, title: st('support_faq') };
  return (
    <Page title={st('account_setting_feed_back')}>
      {Constants.supportChatKey && (
        <SettingItem
          icon={MessageCircle}
          title={st('support_chat')}
          onPress={() => navigate('SupportChatPage')}
        />
      )}
      {mail ? (
        <SettingItem
          icon={Mail}
          title={st('support_mail')}
          onPress={() => void openUrl(`mailto:${mail}`).catch(toastError)}
        />
      ) : (
        <SettingItem
          icon={Globe}
          title={st('support_site')}
          onPress={() => void openUrl(getHostConfig().webHost).catch(toastError)}
        />
      )}
      <SettingItem icon={CircleQuestionMark} title={faq.title} onPress={() => navigate('webview', faq)} />
      <SettingItem
        icon={Wifi}
        title={st('network.detection.title')}
        onPress={() => navigate('NetworkDetectionPage')}
      />
    </Page>
  );
}
