/*
 * Shows a text and one button whose label and action both follow from `template`. With "transfer"
 * the button starts a transfer from the exchange, otherwise it opens the deposit page. Both ways
 * get the same wallet address as their target.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { openTransferFromExchange } from '@/onchain/openTransferFromExchange';

interface Props {
  /** Text from the server, if any. */
  message?: string;
  /** Suggested source: the user's account at the exchange, or an external wallet. */
  template: 'transfer' | 'deposit';
  /**
   * Receives the funds in both cases, so it has to be known before this card is rendered.
   */
  walletAddress: string;
}

/** Suggests to fund an empty wallet. */
export const WalletDepositedIntroCard = ({ message, template, walletAddress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isTransfer = template === 'transfer';
  // `||` rather than `??` makes the translated default also replace an empty message, which would
  // otherwise leave a blank line above the button.
  return (
    <View style={style.card}>
      <Text style={style.text}>{message || st('trade_wallet_buy_or_deposit_tips')}</Text>
      <PrimaryButton
        title={st(isTransfer ? 'onchain_move_in' : 'trade_wallet_top_up')}
        onPress={() =>
          isTransfer
            ? openTransferFromExchange(walletAddress)
            : navigate('WalletDepositPage', { walletAddress })
        }
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: {
    gap: 16,
    marginHorizontal: 16,
    marginTop: 8,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  text: { ...font.large, color: t.accent },
}));
