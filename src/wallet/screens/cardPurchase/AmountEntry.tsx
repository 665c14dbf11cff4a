/*
 * Shows the typed amount of a card purchase, a button that swaps the unit between currency and
 * coin, and a line below with the price, the converted amount or an error. The parent owns the
 * text, the mode and the evaluated purchase; apart from the focus of the field, everything
 * displayed is derived from them. Keystrokes leave through the handlers of `typed` and come back
 * as a new `purchase`, whose `amountStatus` picks the message.
 */
import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { useRef } from 'react';
import { Text, TextInput, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { useNumberText } from '@/component/form/number/useNumberText';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import { useEffectOnce } from '@/component/hooks/timing';
import { ErrorText } from '@/component/text/ErrorText';
import { pressPrimaryAction } from '@/platform/page/primaryAction';
import { keepKeyboardOpen } from '@/platform/page/typing';
import {
  boughtPrecision,
  cardPriceFormat,
  fiatPrecision,
  type InputMode,
  precisionOf,
  type readPurchase,
} from '@/wallet/cardPurchase/purchaseAmount';

interface Props {
  /**
   * Edited text with its handlers and the flags `isInvalid` and `isIncomplete`. It must belong to
   * the same text and mode as `purchase`, because the field shows the one and the message below
   * describes the other.
   */
  typed: ReturnType<typeof useNumberText>;
  mode: InputMode;
  coin: string;
  fiat: string;
  purchase: ReturnType<typeof readPurchase>;
  /** Price of one coin in the currency `fiat`. */
  price?: string;
  /** Switches between typing the payment and typing the quantity. */
  onSwitchMode: () => void;
}

/** Amount field with the result of the conversion, or an error. */
export const AmountEntry = (props: Props) => {
  const { typed, mode, coin, fiat, purchase, price, onSwitchMode } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const field = useRef<TextInput>(null);
  // Users with a hardware keyboard can type immediately.
  useEffectOnce(() => field.current?.focus());
  const isFiat = mode === 'fiat';
  // With the coin USDT and the currency EUR, `fiat` mode gives EUR as `unit` and USDT as
  // `otherUnit`; `crypto` mode swaps them. `unit` names the field and the limits, `otherUnit` is
  // what the switch button offers.
  const [unit, otherUnit] = isFiat ? [fiat, coin] : [coin, fiat];
  const [isFocused, handlers] = useFieldFocus();
  // An unfinished number is only an error after the user has left the field.
  const isUnreadable = typed.isInvalid && !(isFocused && typed.isIncomplete);
  // The status `empty` isn't wrong by itself, so the price hint keeps the normal colour until the
  // user types something unusable.
  const isWrong =
    isUnreadable || purchase.amountStatus === 'tooMuch' || purchase.amountStatus === 'tooLittle';

  // The payment can be unknown although the status is already `payable`: an amount in coins has to
  // wait for the card fee. The message then shows `--` instead of a number.
  const inFiat = (amount?: string) => ({
    amount: amount === undefined ? '--' : num(amount, { precision: fiatPrecision }),
    currency: fiat,
  });
  // The number of decimals depends on the coin here, whereas `inFiat` uses one precision for all
  // currencies.
  const inCoins = (amount?: string) => ({
    amount: amount === undefined ? '--' : num(amount, { precision: boughtPrecision(coin) }),
    currency: coin,
  });
  // The limits have the unit of the typed amount.
  const limit = (amount?: string) => ({
    amount: num(amount, { precision: precisionOf[mode] }),
    currency: unit,
  });
  const tip = () => {
    // Checked before the status, so that an unreadable text wins over whatever `purchase` says.
    // The example goes through `num` to be written like the other numbers on the page.
    if (isUnreadable) return st('withdraw_amount_invalid', { example: num('12.5') });
    switch (purchase.amountStatus) {
      case 'empty':
        return st('quick_buy_crypto_input_price_info', {
          amount: price === undefined ? '--' : num(price, cardPriceFormat(price, fiat)),
          currency: fiat,
          coin,
        });
      case 'tooMuch':
        return st('quick_buy_crypto_input_amount_max_tip', limit(purchase.payMax));
      case 'tooLittle':
        return st('quick_buy_crypto_input_amount_min_tip', limit(purchase.payMin));
      case 'payable':
        // Names the side that the user didn't type: the coins for a payment, or the payment for a
        // quantity of coins.
        return isFiat
          ? st('quick_buy_crypto_input_amount_about', inCoins(purchase.coinAmount))
          : st('quick_buy_crypto_input_pay_amount_about', inFiat(purchase.payAmount));
    }
  };

  return (
    <View style={style.entry}>
      <View style={style.amount}>
        <TextInput
          aria-label={st('quick_buy_crypto_amount', { currency: unit })}
          {...handlers}
          value={typed.text}
          onChange={typed.onChange}
          onChangeText={typed.onChangeText}
          placeholder="0"
          placeholderTextColor={secondary}
          // The page has its own keypad.
          showSoftInputOnFocus={false}
          inputMode="none"
          ref={field}
          onSubmitEditing={pressPrimaryAction}
          style={[style.digits, typed.text.length > 9 && style.manyDigits, isWrong && style.wrong]}
        />
        <TouchableOpacity
          {...keepKeyboardOpen}
          aria-label={`${unit}, ${st('quick_buy_crypto_turn', { currency: otherUnit })}`}
          onPress={onSwitchMode}
          style={style.turn}
        >
          <Text style={style.unit}>{unit}</Text>
          <ArrowUpDown size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <ErrorText isError={isWrong} style={[style.tip, isWrong && style.wrong]}>
        {tip()}
      </ErrorText>
      {purchase.amountStatus === 'payable' && Number(purchase.fee) > 0 && (
        <Text style={style.fee}>
          {st('quick_buy_crypto_fee_off', {
            fee: num(purchase.fee, { precision: fiatPrecision, pad: true, coin: fiat }),
          })}
        </Text>
      )}
    </View>
  );
};

/**
 * More than nine characters switch `digits` to `manyDigits`: `1234567.89` has ten and drops from
 * size 40 to 28, while the fixed height of 56 keeps the layout still. `wrong` comes last in the
 * style arrays, so that its colour overrides the earlier ones.
 */
const styles = createStyles((t) => ({
  entry: { flexGrow: 1, justifyContent: 'center', gap: 8, minHeight: 96 },
  amount: { alignItems: 'center' },
  digits: {
    alignSelf: 'stretch',
    minWidth: 0,
    height: 56,
    fontSize: 40,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
    outlineStyle: 'none',
  },
  manyDigits: { fontSize: 28 },
  turn: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 12 },
  unit: { ...font.large, fontWeight: '600', color: t.secondary },
  tip: { ...font.body, textAlign: 'center', color: t.secondary },
  fee: { ...font.label, textAlign: 'center', color: t.secondary },
  wrong: { color: t.error },
}));
