/*
 * Draws the tokens that an operation moves, either one alone in the centre or one side of a swap.
 * Both components get their texts from `useMoved`, so amounts and values are formatted alike. They
 * differ in layout and in how they treat a token without a known price.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnown, useFigures } from '@/onchain/amounts';
import { AddressUtils } from '@/onchain/address';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { LargeAmount } from '@/onchain/views/token/LargeAmount';
import { TokenName } from '@/onchain/views/token/TokenName';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';
import type { Moved } from './operationFaces';

/**
 * `value` is false instead of a text if the price is unknown, so callers must handle that before
 * showing it. An amount of 5 at a price of 2 gives the value 10, formatted as money.
 */
const useMoved = ({ token, amount }: Moved) => {
  const figures = useFigures();
  return {
    amount: figures.exact(amount),
    value: isKnown(token.price) && figures.money(new SafeDecimal(amount).times(token.price)),
  };
};

/** The one thing that an operation is about, large. */
export const MovedAlone = ({ moved }: { moved: Moved }) => {
  const style = useStyle(styles);
  const { amount, value } = useMoved(moved);
  const { token } = moved;
  // A copy has the same name, but never the same contract.
  const contract = token.token_address !== ETH_ADDRESS && AddressUtils.toDisplayString(token.token_address);
  // Parts that are false disappear along with their separator. ETH has no contract to show, so
  // only its value remains, and without a known price the line is empty.
  return (
    <View style={style.alone}>
      <WalletIconCoin token={token} size={44} />
      <LargeAmount>{`${amount} ${token.symbol}`}</LargeAmount>
      <Text style={style.small}>{[value, contract].filter(Boolean).join(' · ')}</Text>
    </View>
  );
};

/** One side of a swap. */
export const MovedRow = ({ moved }: { moved: Moved }) => {
  const style = useStyle(styles);
  const { amount, value } = useMoved(moved);
  // Amounts of more than 12 characters get the smaller font: '0.1234567890' has exactly 12 and
  // stays large, '1234.56789012' has 13 and shrinks. An unknown value shows as dashes, which keeps
  // the second line in place.
  return (
    <View style={style.row}>
      <TokenName token={moved.token} />
      <View style={style.end}>
        <Text style={[style.amount, amount.length > 12 && style.longAmount]}>{amount}</Text>
        <Text style={style.small}>{value || '--'}</Text>
      </View>
    </View>
  );
};

/**
 * The limit of 52% leaves room for the token's name. Long numbers have no spaces, so they need
 * `wordBreak` to wrap within it.
 */
const styles = createStyles((t) => ({
  alone: { alignItems: 'center', gap: 4, paddingVertical: 4 },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  end: { maxWidth: '52%', alignItems: 'flex-end', gap: 2 },
  amount: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'right',
    wordBreak: 'break-word',
    fontVariant: ['tabular-nums'],
  },
  longAmount: { fontSize: 13 },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
