/*
 * Connects the route to the form: all route parameters are spread into the view, which copes with
 * a pair's record, its key or neither.
 */
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ReminderCreateView } from './ReminderCreateView';
import { ReminderPage } from './ReminderPage';

/** Page for creating a price alert. */
export default function ReminderCreatePage() {
  const st = useStr();
  return (
    <ReminderPage title={st('reminder_create_title')}>
      <ReminderCreateView {...useParams('ReminderCreatePage')} />
    </ReminderPage>
  );
}
