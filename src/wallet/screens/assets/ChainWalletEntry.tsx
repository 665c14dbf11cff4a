import Wallet from 'lucide-react-native/icons/wallet';
import { interceptorSwitchRoot } from '@/base/route/interceptorSwitchRoot';
import { useStr } from '@/base/texts/translate';
import { FramedLink } from '@/component/row/FramedLink';

// Switches to "TrelmMain", the home page of the on-chain wallet. The callback is only called for pages that aren't home pages.
const open = () => interceptorSwitchRoot('TrelmMain', () => {});

/** Link to the on-chain wallet. */
export const ChainWalletEntry = () => {
  const st = useStr();
  return (
    <FramedLink
      icon={Wallet}
      title={st('assets_chain_wallet')}
      onPress={open}
      style={{ marginHorizontal: 16, marginBottom: 8 }}
    />
  );
};
