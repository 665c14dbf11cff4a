/*
 * Draws the pressable token row of a swap card: icon, symbol and address of the chosen token, or a
 * prompt if there is none. It holds no state; a press only calls `onPress`, and the new token
 * arrives through `coin`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AddressUtils } from '@/onchain/address';
import type { WalletToken } from '@/onchain/records/tokens';
import { isEth } from '@/onchain/swap/swapFacts';
import { TokenText } from '@/onchain/views/token/TokenText';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';

interface Props {
  /**
   * Undefined until a token is chosen. For ETH, the network's name takes the place of the address,
   * as ETH has no contract of its own.
   */
  coin?: WalletToken;
  onPress: () => void;
}

/**
 * Shows the chosen token with its contract address, as fake tokens use the symbols of known ones. Opens the list of tokens.
 */
export const CoinSelector = ({ coin, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {coin ? (
        <>
          <WalletIconCoin token={coin} size={36} />
          <View style={style.words}>
            <TokenText maxFontSizeMultiplier={1.2} style={style.symbol}>
              {coin.symbol}
            </TokenText>
            <Text numberOfLines={1} maxFontSizeMultiplier={1.1} style={style.net}>
              {isEth(coin) ? 'Ethereum' : AddressUtils.toDisplayString(coin.token_address)}
            </Text>
          </View>
        </>
      ) : (
        <Text maxFontSizeMultiplier={1.2} style={style.choose}>
          {st('trade_wallet_account_swap_select_one_coin')}
        </Text>
      )}
      <ChevronDown size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * The fixed height keeps the card's layout the same with and without a token. The limit of 73 for
 * the words keeps room for the amount beside them: with the icon of 36, the arrow of 16 and two
 * gaps of 8, a chosen token takes at most 141.
 */
const styles = createStyles((t) => ({
  row: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { maxWidth: 73 },
  symbol: { ...font.large, fontWeight: '600', color: t.accent },
  net: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  choose: { ...font.large, fontWeight: '600', color: t.accent },
}));
