/*
 * Puts the sent and the received packets into two tabs of a page for signed-in users. The route
 * parameter `kind` picks the tab to start with.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ListTabs } from '@/component/tabs/ListTabs';
import { RedPacketReceiveRecord } from './RedPacketReceiveRecord';
import { RedPacketSendRecord } from './RedPacketSendRecord';

/**
 * Each `key` has to match a value of the route parameter `kind`, which is passed on as `first`.
 */
const lists = [
  { key: 'send', title: 'red_packet_sent', List: RedPacketSendRecord },
  { key: 'receive', title: 'red_packet_received', List: RedPacketReceiveRecord },
] as const;

/** The packets that the user has sent or received. */
export default function RedPacketRecords() {
  const st = useStr();
  // The page can be opened without parameters, hence the `?? {}`. It then starts with 'send'.
  const { kind = 'send' } = useParams('RedPacketRecords') ?? {};
  return (
    <SignedInPage title={st('red_packet_records')}>
      <ListTabs lists={lists} first={kind} />
    </SignedInPage>
  );
}
