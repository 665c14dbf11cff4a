/*
 * Shows what the wallet is worth and today's profit on the left, and a button that opens the
 * transfer menu on the right. The value and the profit come from two separate hooks, so one may be
 * there before the other. The account information also supplies the address that the menu needs.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { useWalletAccountInfo, useWalletValue } from '@/onchain/ownWallet';
import { WalletTodayProfit } from '@/onchain/screens/home/WalletAccountAsset';
import { showTransferMenu } from '@/onchain/screens/home/WalletAccountOperationView';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Value of the user's wallet, with a button for transfers between the wallet and the exchange. */
export const WalletBalanceInfoCard = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountFormatters();
  const { data: wallet } = useWalletAccountInfo();
  // `useWalletValue` is a hook although it is called within the JSX. That works because this JSX
  // is evaluated in each render, so it must not move into a conditional part. Until `wallet` is
  // there, both profit figures are passed as the text "NaN", and the button is disabled.
  return (
    <View style={style.card}>
      <View style={style.values}>
        <ShrinkingText style={style.total}>{valueText(useWalletValue())}</ShrinkingText>
        <WalletTodayProfit
          profit={wallet?.today_pnl_usd ?? 'NaN'}
          percent={wallet?.today_pnl_percent ?? 'NaN'}
        />
      </View>
      <TouchableOpacity
        disabled={!wallet}
        onPress={() => wallet && showTransferMenu(wallet.address)}
        style={style.button}
      >
        <Text style={style.buttonText}>{st('word_transfer')}</Text>
      </TouchableOpacity>
    </View>
  );
};

/**
 * `flex: 1` gives the figures the width that the button leaves, which bounds the total's text.
 */
const styles = createStyles((t) => ({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingTop: 8 },
  values: { flex: 1 },
  total: { ...font.figure, fontWeight: '700', color: t.accent, fontVariant: ['tabular-nums'] },
  button: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: 22,
    backgroundColor: t.divider,
  },
  buttonText: { ...font.body, fontWeight: '600', color: t.accent },
}));
