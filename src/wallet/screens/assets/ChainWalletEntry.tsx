import Wallet from 'lucide-react-native/icons/wallet';
import { interceptorSwitchRoot } from '@/base/route/interceptorSwitchRoot';
import { useStr } from '@/base/texts/translate';
import { FramedLink } from '@/component/row/FramedLink';

// "TrelmMain" is one of the app's two home pages. The callback is only called for other pages.
const open = () => interceptorSwitchRoot('TrelmMain', () => {});

/** Link to the on-chain wallet. */
export const ChainWalletEntry = () => {
  const st = useStr();
  return (
    <FramedLink
      icon={Wallet}
      title={st('assets_chain_wallet')}
      text={st('assets_chain_wallet_text')}
      onPress={open}
      style={{ marginHorizontal: 16, marginBottom: 8 }}
    />
  );
};
