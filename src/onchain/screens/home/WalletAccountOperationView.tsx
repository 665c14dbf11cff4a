/*
 * Shows the wallet's four main actions and the menu for moving coins between wallet and exchange.
 * All four buttons stay dimmed and disabled until `useWalletAccountInfo` delivers an address.
 * Three of them open a page directly; the transfer button opens `showTransferMenu`, which runs
 * outside of rendering and therefore takes the address as an argument and its texts from `$st`
 * instead of the hook.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import Landmark from 'lucide-react-native/icons/landmark';
import Repeat from 'lucide-react-native/icons/repeat';
import Send from 'lucide-react-native/icons/send';
import Wallet from 'lucide-react-native/icons/wallet';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showActions } from '@/component/sheet/showActions';
import { openTransferFromExchange } from '@/onchain/openTransferFromExchange';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { useWalletColors } from '@/onchain/views/brand';

/** Opens a menu for transfers between the wallet and the user's account at the exchange. */
export const showTransferMenu = (walletAddress: string) =>
  showActions($st('word_transfer'), [
    {
      key: 'in',
      title: $st('onchain_move_in'),
      icon: Wallet,
      run: () => openTransferFromExchange(walletAddress),
    },
    {
      key: 'out',
      title: $st('onchain_move_out'),
      icon: Landmark,
      // On this page, `isFromTrelm` sends to the user's account at the exchange instead of an address.
      run: () => navigate('WalletWithdrawSelectCoinPage', { isFromTrelm: true }),
    },
  ]);

/** Main actions of the wallet. */
export const WalletAccountOperationView = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber, amberGround: backgroundColor } = useWalletColors();
  const walletAddress = useWalletAccountInfo().data?.address;
  // `as const` keeps each entry a tuple of text, icon and handler; without it, the destructured
  // parts would all have the union of these types. The text's id also serves as the React key, so
  // it must be unique. The address check in the last entry satisfies the type of
  // `showTransferMenu`, since a disabled button doesn't call its handler.
  const actions = [
    ['onchain_swap', Repeat, () => navigate('WalletAccountSwapPage')],
    ['word_deposit', ArrowDownToLine, () => navigate('WalletDepositPage', { walletAddress })],
    ['onchain_send', Send, () => navigate('WalletWithdrawSelectCoinPage')],
    ['word_transfer', ArrowLeftRight, () => walletAddress && showTransferMenu(walletAddress)],
  ] as const;
  return (
    <View style={style.row}>
      {actions.map(([title, Icon, open]) => (
        <TouchableOpacity
          key={title}
          onPress={open}
          disabled={!walletAddress}
          style={[style.action, !walletAddress && style.off]}
        >
          <View style={[style.disc, { backgroundColor }]}>
            <Icon size={22} color={amber} />
          </View>
          <Text numberOfLines={2} style={style.title}>
            {st(title)}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/**
 * With a basis of 72, four actions need 288. A screen 320 wide leaves 304 inside the padding, so
 * they share one line with 76 each; on a narrower one that leaves 284, the fourth wraps.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 8, paddingBottom: 20 },
  action: { flexGrow: 1, flexBasis: 72, alignItems: 'center', gap: 8, paddingHorizontal: 4 },
  off: { opacity: 0.4 },
  disc: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  title: { ...font.label, textAlign: 'center', color: t.accent },
}));
