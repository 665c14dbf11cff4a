import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ReminderCreateView } from './ReminderCreateView';
import { ReminderPage } from './ReminderPage';

/** Asks to be told when a pair's price reaches a level. */
export default function ReminderCreatePage() {
  const st = useStr();
  return (
    <ReminderPage title={st('reminder_create_title')}>
      <ReminderCreateView {...useParams('ReminderCreatePage')} />
    </ReminderPage>
  );
}
