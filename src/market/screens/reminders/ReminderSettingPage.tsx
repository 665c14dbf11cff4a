import { useStr } from '@/base/texts/translate';
import { Page } from '@/component/page/Page';
import { ReminderSettingView } from './ReminderSettingView';

/** Page with the settings for price alerts. */
export default function ReminderSettingPage() {
  const st = useStr();
  return (
    <Page title={st('reminder_settings')}>
      <ReminderSettingView />
    </Page>
  );
}
