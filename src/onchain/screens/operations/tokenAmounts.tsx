/*
 * Shows the token amounts of a wallet operation, either one large centred amount or one side of a
 * swap. Both layouts get their texts from the same hook, which formats the amount and works out
 * its value from the token's price. They differ when that value is missing: the single amount
 * leaves the line out, while a swap side shows "--" so that its two text lines stay in place. Both
 * end with the contract address, except for ETH.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { FullAddress } from '@/onchain/views/FullAddress';
import { LargeAmount } from '@/onchain/views/token/LargeAmount';
import { TokenName } from '@/onchain/views/token/TokenName';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';
import { checksumAddress } from '@/wallet/address/ethereum';
import type { TokenAmount } from './operationSheetContents';

/**
 * `isRough` chooses between a rounded and an exact amount text. `value` is `false` without a known
 * price, so callers have to handle that before they show it. With an amount of 2 and a price of 3,
 * `money` gets 6.
 */
const useAmountTexts = ({ token, amount, isRough }: TokenAmount) => {
  const format = useWalletFormatters();
  return {
    amount: isRough ? format.roughly(amount) : format.exact(amount),
    value: isKnownNumber(token.price) && format.money(new SafeDecimal(amount).times(token.price)),
  };
};

/**
 * Shows the whole contract: copied tokens can have the same name, and even the same first and last digits. A label distinguishes
 * it from the recipient, which swaps don't have.
 */
const Contract = ({ token: { token_address }, isSingle }: { token: WalletToken; isSingle?: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  // ETH is the chain's own coin and has no contract. The check comes after the hooks, which have
  // to run in the same order on each render.
  if (token_address === ETH_ADDRESS) return null;
  return (
    <>
      {isSingle && <Text style={[style.small, style.label]}>{st('onchain_contract')}</Text>}
      <FullAddress
        address={checksumAddress(token_address)}
        style={[style.contract, isSingle && style.centred]}
      />
    </>
  );
};

/** Large token amount, for operations with a single token. */
export const SingleTokenAmount = ({ tokenAmount }: { tokenAmount: TokenAmount }) => {
  const style = useStyle(styles);
  const { amount, value } = useAmountTexts(tokenAmount);
  const { token } = tokenAmount;
  return (
    <View style={style.single}>
      <WalletIconCoin token={token} size={44} />
      <LargeAmount>{`${amount} ${token.symbol}`}</LargeAmount>
      {value && <Text style={style.small}>{value}</Text>}
      <Contract token={token} isSingle />
    </View>
  );
};

/** Paid or received token of a swap. */
export const SwapSideAmount = ({ tokenAmount }: { tokenAmount: TokenAmount }) => {
  const style = useStyle(styles);
  // The length of the formatted text, not the size of the number, chooses the font: 12 characters
  // keep the large font, 13 get the smaller one.
  const { amount, value } = useAmountTexts(tokenAmount);
  return (
    <View style={style.side}>
      <View style={style.row}>
        <TokenName token={tokenAmount.token} detail={tokenAmount.token.name} />
        <View style={style.end}>
          <Text style={[style.amount, amount.length > 12 && style.longAmount]}>{amount}</Text>
          <Text style={style.small}>{value || '--'}</Text>
        </View>
      </View>
      <Contract token={tokenAmount.token} />
    </View>
  );
};

/**
 * `end` is limited to 52% of the row, so that a long amount wraps instead of pushing out the token
 * name.
 */
const styles = createStyles((t) => ({
  single: { alignItems: 'center', gap: 4, paddingVertical: 4 },
  side: { gap: 8, padding: 12 },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  contract: { ...font.label, color: t.secondary },
  label: { marginTop: 8 },
  centred: { textAlign: 'center' },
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
