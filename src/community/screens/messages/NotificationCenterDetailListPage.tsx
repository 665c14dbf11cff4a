/*
 * Takes the message type from the route's parameters and passes it to the header, the read-all
 * button and the list, so that they agree on what is shown.
 */
import { useEffect } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { isMessageType } from '@/community/messages/message';
import { NotificationCenterDetailListView } from './NotificationCenterDetailListView';
import { NotificationNavHeader } from './NotificationNavHeader';
import { ReadAllButton } from './ReadAllButton';

/** Messages of one type, or of all types if the parameters contain no known one. */
export default function NotificationCenterDetailListPage() {
  const st = useStr();
  const params = useParams('NotificationCenterDetailListPage');
  const group = isMessageType(params?.group) ? params.group : undefined;
  // Reported when the page opens and again if the type changes.
  useEffect(() => DataReportTool.reportMessageCenterListMVEvent(group ?? ''), [group]);
  // The key mounts a new list view when the type changes, so messages remembered as opened don't
  // carry over to another type.
  return (
    <SignedInPage
      title={
        <NotificationNavHeader
          title={st(group ? `message_center_title_${group}` : 'word_messages')}
          group={group}
        />
      }
      right={<ReadAllButton group={group} />}
    >
      <NotificationCenterDetailListView key={group} group={group} />
    </SignedInPage>
  );
}
