import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

/** Shown after a reload: the address doesn't contain the packet's code, as the code is enough to claim the money. */
export const MissingPacketCode = () => {
  const st = useStr();
  return (
    <SignedInPage title={st('red_packet')}>
      <EmptyComponent
        drawing="sheet"
        text={st('red_packet_lost')}
        buttonText={st('red_packet_records')}
        onPress={() => navigate('RedPacketRecords')}
        style={{ paddingTop: 96 }}
      />
    </SignedInPage>
  );
};
