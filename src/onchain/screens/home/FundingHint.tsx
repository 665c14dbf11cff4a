/*
 * Shows a card with a text and buttons that lead to ways of adding coins to the wallet. It doesn't
 * check the balance itself, so whoever renders it decides when the hint is appropriate. The only
 * data it reads is the wallet address, which it passes on to the page or flow that a button opens.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openTransferFromExchange } from '@/onchain/openTransferFromExchange';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { Constants } from '@/platform/build/constants';

/** Suggests to fund an empty wallet. The sister edition, Dunra, only offers transfers from the exchange for that. */
export const FundingHint = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Undefined until the account info is available. Both buttons are disabled meanwhile, so neither
  // destination is opened without an address.
  const walletAddress = useWalletAccountInfo().data?.address;
  return (
    <View style={style.card}>
      <Text style={style.text}>{st('trade_wallet_buy_or_deposit_tips')}</Text>
      <View style={style.buttons}>
        {!Constants.isDunra && (
          <VButton
            text={st('trade_wallet_top_up')}
            disabled={!walletAddress}
            onPress={() => navigate('WalletDepositPage', { walletAddress })}
            style={style.button}
            textStyle={style.buttonText}
          />
        )}
        <VButton
          type={VButtonType.primary}
          text={st('onchain_transfer')}
          disabled={!walletAddress}
          onPress={() => openTransferFromExchange(walletAddress)}
          style={style.button}
          textStyle={style.buttonText}
        />
      </View>
    </View>
  );
};

/**
 * With `flex: 1`, two buttons share the width equally, and a single one fills the row where the
 * deposit button is left out.
 */
const styles = createStyles((t) => ({
  card: {
    gap: 12,
    marginHorizontal: 16,
    marginVertical: 8,
    padding: 16,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  text: { ...font.body, color: t.accent },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, minHeight: 44, paddingHorizontal: 8 },
  buttonText: { ...font.body },
}));
