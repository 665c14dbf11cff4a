/*
 * Lays out one side of a swap in three rows: label and balance, token selector and amount, share
 * buttons and value. The card keeps no state: the token, balance and value come in as props, and
 * presses go back through `onChooseCoin` and `onAmountPress`. The caller supplies the amount as
 * `children`, so the same card can hold an input or plain text. `CoinCardHeight` is exported and
 * also sets the card's real height, so a layout computed from it stays right.
 */
import Wallet from 'lucide-react-native/icons/wallet';
import type { ReactNode } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import type { SwapAmountButtonType } from '@/onchain/swap/swapAmounts';
import { useWalletColors } from '@/onchain/views/brand';
import { CoinSelector } from './CoinSelector';

/** Card of the paid or the received token. */
export type Direction = 'From' | 'To';

/** Used to position the button between the cards. */
export const CoinCardHeight = 126;

interface Props {
  direction: Direction;
  /**
   * Without a token, the balance and the share buttons are left out, and the selector asks the
   * user to choose one.
   */
  coin?: WalletToken;
  onChooseCoin: () => void;
  /** Amount, as a field or text. */
  children: ReactNode;
  /** Value in US dollars, displayed in the user's currency. */
  usdValue?: string;
  /** In whole tokens. */
  balance?: string;
  /** Called with the selected share of the balance. Undefined for the received token, which has no such buttons. */
  onAmountPress?: (part: SwapAmountButtonType) => void;
}

/**
 * Each entry pairs the value passed to `onAmountPress` with the key of the button's text, in
 * display order. `satisfies` checks the first against `SwapAmountButtonType`, while `as const`
 * keeps the keys as literal types for `st`.
 */
const parts = [
  ['Quarter', 'onchain_swap_quarter'],
  ['Half', 'onchain_swap_half'],
  ['All', 'onchain_swap_all'],
] as const satisfies readonly (readonly [SwapAmountButtonType, string])[];

/** Token of a swap, with balance and amount. */
export const CoinCard = (props: Props) => {
  // A missing `usdValue` becomes 'NaN', the mark for an unknown number, and is then shown as an
  // empty text instead of a wrong value. `balance` gets no default; the share buttons are disabled
  // unless it is a known number.
  const { direction, coin, onChooseCoin, children, usdValue = 'NaN', balance, onAmountPress } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { amber } = useWalletColors();
  // Follows changes of the window, such as a rotation. In a window 390 wide, the value gets at
  // most 390 - 160 = 230 and is then cut to one line.
  const { width } = useWindowDimensions();
  // The balance is formatted twice: `roughly` for the narrow visible text, and `amount` for the
  // label that screen readers announce.
  const format = useWalletFormatters();
  return (
    <View style={style.card}>
      <View style={style.line}>
        <Text maxFontSizeMultiplier={1.2} style={style.label}>
          {st(direction === 'From' ? 'onchain_swap_pay' : 'onchain_swap_get')}
        </Text>
        {coin && (
          <View
            role="img"
            aria-label={st('onchain_swap_balance', { amount: format.amount(balance) })}
            style={style.balance}
          >
            <Wallet size={12} color={secondary} />
            <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.label}>
              {format.roughly(balance)}
            </Text>
          </View>
        )}
      </View>
      <View style={style.middle}>
        <CoinSelector coin={coin} onPress={onChooseCoin} />
        <View style={style.amount}>{children}</View>
      </View>
      <View style={style.line}>
        {onAmountPress &&
          coin &&
          parts.map(([part, title]) => (
            <TouchableOpacity
              key={part}
              disabled={!isKnownNumber(balance)}
              hitSlop={{ top: 8, bottom: 8 }}
              onPress={() => onAmountPress(part)}
              style={style.part}
            >
              <Text maxFontSizeMultiplier={1.2} style={[style.partText, { color: amber }]}>
                {st(title)}
              </Text>
            </TouchableOpacity>
          ))}
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={1.2}
          // Leaves room for the buttons.
          style={[style.label, style.usdValue, { maxWidth: width - 160 }]}
        >
          {isKnownNumber(usdValue) ? format.money(usdValue) : ''}
        </Text>
      </View>
    </View>
  );
};

/**
 * The height is fixed, so the rows must fit: 126 less 24 of padding and 2 of border leaves 100.
 * The rows need at least 24, 44 for the selector and 28 for the buttons, 96 in total. Larger rows
 * or a higher `maxFontSizeMultiplier` would need a larger `CoinCardHeight`.
 */
const styles = createStyles((t) => ({
  card: {
    height: CoinCardHeight,
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.bgInfo,
  },
  line: { minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  balance: { flexShrink: 1, marginStart: 'auto', flexDirection: 'row', alignItems: 'center', gap: 4 },
  middle: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  amount: { flex: 1 },
  part: { height: 28, minWidth: 36, alignItems: 'flex-start', justifyContent: 'center' },
  partText: { ...font.label, fontWeight: '600' },
  usdValue: { marginStart: 'auto', textAlign: 'right' },
}));
