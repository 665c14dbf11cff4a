/*
 * The user's own wallet address is displayed as a QR picture and as text, with a button that
 * copies it. `OwnAddress` takes the address from the wallet account query and displays the loading
 * or error state until there is one. The picture, the text and the copy button share one
 * checksummed string, so they can't differ from each other. A further row opens a transfer from
 * the exchange to the same wallet.
 */
import Landmark from 'lucide-react-native/icons/landmark';
import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { QrPicture } from '@/component/drawing/QrPicture';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { IconRow } from '@/component/row/IconRow';
import { copyText } from '@/component/toast/copyText';
import { openTransferFromExchange } from '@/onchain/openTransferFromExchange';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { useWalletColors } from '@/onchain/views/brand';
import { FullAddress } from '@/onchain/views/FullAddress';
import { WarningHintView } from '@/onchain/views/WarningHintView';
import { checksumAddress } from '@/wallet/address/ethereum';

/**
 * A component of its own inside `SignedInPage`, so that the title and the frame of the page stay
 * while the address is loading.
 */
const OwnAddress = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber, amberGround } = useWalletColors();
  // Always the signed-in user's address: the page ignores its parameter `walletAddress`.
  const walletQuery = useWalletAccountInfo();
  const { data: wallet } = walletQuery;
  // Checks the address and not just the data, as an account without an address has nothing to
  // deposit to. The hooks are all called above this return, which keeps their order the same in
  // each render.
  if (!wallet?.address) return <PageLoadingOrError query={walletQuery} />;
  // The checksum is in the upper and lower case of the letters. It doesn't change the address, but
  // lets other wallets notice a mistyped character. The row for the exchange transfer passes on
  // the address as it was loaded.
  const address = checksumAddress(wallet.address);
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.card}>
          <View style={[style.network, { backgroundColor: amberGround }]}>
            <Text style={[style.networkName, { color: amber }]}>{st('onchain_deposit_network')}</Text>
          </View>
          <QrPicture text={address} name={st('onchain_deposit_picture')} />
          <FullAddress address={address} style={style.address} />
        </View>
        <WarningHintView message={st('onchain_deposit_only')} />
        <IconRow
          icon={Landmark}
          title={st('onchain_deposit_from_exchange')}
          onPress={() => openTransferFromExchange(wallet.address)}
        />
      </ScrollView>
      <PageFooter>
        <VButton
          type={VButtonType.primary}
          text={st('onchain_deposit_copy')}
          onPress={() => copyText(address)}
        />
      </PageFooter>
    </>
  );
};

/** Address for deposits into the on-chain wallet. */
export default function WalletDepositPage() {
  return (
    <SignedInPage title={useStr()('word_deposit')}>
      <OwnAddress />
    </SignedInPage>
  );
}

/**
 * `card` groups the network's name with the picture and the address, so that they are read
 * together: the address alone doesn't tell which network to use.
 */
const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  card: { alignItems: 'center', gap: 16, padding: 20, borderRadius: corner.card, backgroundColor: t.bgSub },
  network: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: corner.tag },
  networkName: { ...font.label, fontWeight: '600' },
  address: { textAlign: 'center' },
}));
