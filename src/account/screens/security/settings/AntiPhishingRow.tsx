/*
 * Shows the user's anti-phishing code, or a text for setting one, and opens the page that manages
 * it.
 */
import MailCheck from 'lucide-react-native/icons/mail-check';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { useAntiPhishing } from '../antiPhishing/useAntiPhishing';

export const AntiPhishingRow = () => {
  const st = useStr();
  // Stays undefined while loading, which leaves the value out. An empty string means that no code
  // is set.
  const { data } = useAntiPhishing(usePageActive());
  return (
    <SettingItem
      noDivider
      icon={MailCheck}
      title={st('anti_phishing_title')}
      value={typeof data === 'string' ? data || st('security_bind') : undefined}
      isOn={Boolean(data)}
      onPress={() => navigateTo('AntiPhishingPage')}
    />
  );
};
