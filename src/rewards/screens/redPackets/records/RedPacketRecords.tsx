import { useState } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { RedPacketReceiveRecord } from './RedPacketReceiveRecord';
import { RedPacketSendRecord } from './RedPacketSendRecord';

const lists = [
  { key: 'send', title: 'red_packet_sent', List: RedPacketSendRecord },
  { key: 'receive', title: 'red_packet_received', List: RedPacketReceiveRecord },
] as const;

/** The packets that the user has sent, and those that they have opened. */
export default function RedPacketRecords() {
  const st = useStr();
  const { kind = 'send' } = useParams('RedPacketRecords') ?? {};
  const [shown, setShown] = useState(kind);
  const { key: chosen, List } = lists.find(({ key }) => key === shown) ?? lists[0];
  return (
    <SignedInPage title={st('red_packet_records')}>
      <ChoicePills
        choices={lists.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={chosen}
        onChoose={setShown}
        style={{ paddingBottom: 8 }}
      />
      <List key={chosen} />
    </SignedInPage>
  );
}
