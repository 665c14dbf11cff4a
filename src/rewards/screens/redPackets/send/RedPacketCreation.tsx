/*
 * Decides whether the user can send a packet at present, and shows the form only if nothing stands
 * in the way. The checks run in a fixed order: the white list of the address book, then coins that
 * aren't known, then an empty list of coins.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useSendableCoins } from '@/rewards/redPackets/sendable';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { RefreshBalancesFull, useBalancesError } from '@/wallet/balances/fullBalance';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { PacketForm } from './PacketForm';

const Content = () => {
  const st = useStr();
  const [isLoading, rows] = useSendableCoins();
  const error = useBalancesError();
  const { data: addressBook } = useAddressBook();
  // Comes first, so that loading or missing coins don't hide this reason. Until the address book
  // is known, the checks below decide.
  if (addressBook?.isWhiteListOn)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('red_packet_trusted_only')}
        buttonText={st('address_book_title')}
        onPress={() => navigate('AddressBookPage')}
        style={{ paddingTop: 96 }}
      />
    );
  // Missing rows mean that the coins aren't known, unlike an empty list, which means that there
  // are none to send.
  if (!rows)
    return (
      <>
        <BalancesNotice isKnown={false} style={{ marginHorizontal: 16, marginTop: 8 }} />
        <PageLoadingOrError isLoading={isLoading} error={error} onRetry={RefreshBalancesFull} />
      </>
    );
  if (!rows.length)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('red_packet_no_coins')}
        buttonText={st('word_deposit')}
        onPress={() => navigate('Deposit')}
        style={{ paddingTop: 96 }}
      />
    );
  return <PacketForm rows={rows} />;
};

/** Sends a red packet from the spot account. */
export default function RedPacketCreation() {
  return (
    <SignedInPage title={useStr()('red_packet_send_title')}>
      <Content />
    </SignedInPage>
  );
}
