/*
 * Holds the side and the amount of a quick trade, and passes both to `QuickTradeFooter`, which
 * shows the estimate and submits the order. The side decides which coin the amount is in, and with
 * it the balance, the decimals and the labels. The typed text is the only source of the amount:
 * the fraction picker writes into the same state and derives its selected share from it. Open
 * sales are listed only for signed-in users on the selling side.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useChoice } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { OpenSales } from './OpenSales';
import { QuickTradeFooter } from './QuickTradeFooter';

/**
 * The order must match the titles of `SliderTopBar` below, because the tabs report only an index.
 */
const sides: readonly CustomOrderSide[] = ['BUY', 'SELL'];

interface Props {
  symbol: ExchangeSymbol;
  /** Loads balances and open orders only while true. */
  isActive: boolean;
  /**
   * Only the initial side. The user can switch afterwards.
   */
  firstSide?: CustomOrderSide;
  /** Called if the user prefers a limit order. */
  onLimit: () => void;
}

/** Form for market orders of a meme coin. Give it the pair as `key`, so that another coin starts with an empty form. */
export const QuickTradeForm = ({ symbol, isActive, firstSide = 'BUY', onLimit }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  const [side, setSide] = useChoice('side', firstSide);
  // In the coin that the user gives: the quote coin when buying, the base coin when selling.
  const [amount, setAmount] = useState('');
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn && isActive,
    symbol.base,
    symbol.quote,
  );
  const isBuy = side === 'BUY';
  const paidCoin = isBuy ? symbol.quoteDisplay : symbol.baseDisplay;
  // A purchase is limited by the decimals of the cost, a sale by those of the quantity.
  const decimals = isBuy ? costDecimals(symbol) : symbol.amount;
  const balance = isBuy ? quoteAvailable : baseAvailable;
  // Stays `undefined` while signed out or loading, so that the footer can tell an unknown balance
  // from an empty one.
  const available = isSignedIn && !isLoading ? balance : undefined;
  // An unknown balance counts as 0 here, which disables the fraction picker.
  const maxAmount = new SafeDecimal(available ?? 0);
  // Rounds down so that a share never exceeds the balance. With two decimals, a quarter of 10.55
  // is 2.6375 and becomes 2.63; rounding up could make the full share larger than what the user
  // has.
  const amountOfShare = (fraction: number) =>
    maxAmount.times(fraction).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  const availableText = num(available, balanceFormat(available, isBuy ? symbol.quote : symbol.base));

  return (
    <View style={style.form}>
      <SliderTopBar
        items={[{ title: st('spot_order_buy') }, { title: st('spot_order_sell') }]}
        index={sides.indexOf(side)}
        onSelected={(index) => {
          // The fallback is for the type: both tabs have an entry in `sides`.
          setSide(sides[index] ?? 'BUY');
          // The amount was typed in the other coin.
          setAmount('');
        }}
      />
      <TradeInputV2
        label={st(isBuy ? 'meme_pay' : 'meme_give')}
        value={amount}
        onTextChanged={setAmount}
        precision={decimals}
        suffix={paidCoin}
      />
      <FractionPicker
        label={st('word_available')}
        kind="tradeButton"
        share={shareOfAmount(amount, maxAmount, amountOfShare)}
        disabled={!maxAmount.greaterThan(0)}
        onChange={(fraction) => setAmount(amountOfShare(fraction).toFixed())}
      />
      <Text style={style.available}>{`${st('word_available')}: ${availableText} ${paidCoin}`}</Text>
      {isSignedIn && !isBuy && <OpenSales symbol={symbol} isActive={isActive} />}
      <QuickTradeFooter
        trade={{ symbol, side, amount }}
        available={available}
        isSignedIn={isSignedIn}
        isActive={isActive}
        onLimit={onLimit}
        onSent={() => setAmount(clearIfUnchanged(amount))}
      />
    </View>
  );
};

/**
 * Digits of equal width keep the text of the balance from shifting when its number changes.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  available: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
