import Landmark from 'lucide-react-native/icons/landmark';
import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { copyText } from '@/component/toast/copyText';
import { PageFoot } from '@/component/view/PageFoot';
import { PageToCome } from '@/component/view/PageToCome';
import { QrPicture } from '@/component/view/QrPicture';
import { checksumAddress } from '../../address';
import { useWalletAccountInfo } from '../../ownWallet';
import { useBrand } from '../../views/brand';
import { WarningHintView } from '../../views/WarningHintView';
import { WholeAddress } from '../../views/WholeAddress';

const OwnAddress = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { amber, amberGround } = useBrand();
  // Always the signed-in user's own, whatever the page was opened with.
  const { data: wallet, isLoading, refetch } = useWalletAccountInfo();
  if (!wallet?.address) return <PageToCome isLoading={isLoading} onRetry={refetch} />;
  const address = checksumAddress(wallet.address);
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.card}>
          <View style={[style.network, { backgroundColor: amberGround }]}>
            <Text style={[style.networkName, { color: amber }]}>{st('onchain_deposit_network')}</Text>
          </View>
          <QrPicture text={address} name={st('onchain_deposit_picture')} />
          <WholeAddress address={address} style={style.address} />
        </View>
        <WarningHintView message={st('onchain_deposit_only')} />
        <TouchableOpacity
          onPress={() => navigate('withdraw', { isFromTrelm: true, targetAddress: wallet.address })}
          style={style.way}
        >
          <View style={[style.disc, { backgroundColor: amberGround }]}>
            <Landmark size={20} color={amber} />
          </View>
          <View style={style.words}>
            <Text style={style.wayTitle}>{st('onchain_deposit_from_exchange')}</Text>
            <Text style={style.wayText}>{st('onchain_deposit_from_exchange_text')}</Text>
          </View>
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      </ScrollView>
      <PageFoot>
        <VButton
          type={VButtonType.primary}
          text={st('onchain_deposit_copy')}
          onPress={() => copyText(address)}
        />
      </PageFoot>
    </>
  );
};

/** Where others send tokens for the user's wallet. */
export default function WalletDepositPage() {
  return (
    <SignedInPage title={useStr()('onchain_deposit_title')}>
      <OwnAddress />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  card: { alignItems: 'center', gap: 16, padding: 20, borderRadius: 12, backgroundColor: t.bgSub },
  network: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: 4 },
  networkName: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  address: { textAlign: 'center' },
  way: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  disc: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, gap: 2 },
  wayTitle: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  wayText: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
