/*
 * Wraps the list of price alerts in the common reminder page and passes the route's parameters on,
 * including the pair to put first.
 */
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ReminderAllListView } from './ReminderAllListView';
import { ReminderPage } from './ReminderPage';

/** Page with all price alerts of the user. */
export default function ReminderAllListPage() {
  const st = useStr();
  return (
    <ReminderPage title={st('reminder_all_title')}>
      <ReminderAllListView {...useParams('ReminderAllListPage')} />
    </ReminderPage>
  );
}
