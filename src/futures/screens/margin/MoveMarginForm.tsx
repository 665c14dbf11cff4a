import { useState } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useUnanswered } from '@/change/recovery/unanswered';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { useChoice } from '@/component/form/FormScope';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** Current margin of the position. This and the following amounts are in the quote coin. */
  margin: Numeric;
  /** Margin that can be removed. Undefined while unknown. */
  removable?: Numeric;
  /** Balance from which margin can be added. Undefined while unknown. */
  available?: Numeric;
  /** The pair as displayed, if it differs from the traded one. */
  displayedPair?: ExchangeSymbol;
  /** Liquidation price with another margin, as displayed. 0 if there is none, undefined while unknown. */
  liquidationAt: (margin: SafeDecimal) => SafeDecimal | undefined;
  /** Allows one change of the position at a time. */
  lockKey: string;
  /** Identifies a retry of the same transfer. */
  dedupeKeyOf: (amount: string, direction: MarginDirection) => unknown;
  onMove: (amount: string, direction: MarginDirection) => Promise<ChangeOutcome>;
  onDone: () => void;
  /** Requests the missing data again. */
  onRetry: () => void;
}

/** Adds margin to a manual or one-click position, or removes it. */
export const MoveMarginForm = (props: Props) => {
  const {
    symbol,
    displayedPair = symbol,
    margin,
    removable,
    available,
    liquidationAt,
    lockKey,
    dedupeKeyOf,
    onMove,
    onDone,
    onRetry,
  } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { quote, quoteDisplay: coin } = symbol;
  const decimals = getFuturesCoinPrecision(quote);
  const isBusy = useBusy(lockKey);
  const [direction, setDirection] = useChoice<MarginDirection>('marginDirection', 'in');
  const isAdding = direction === 'in';
  const [amount, setAmount] = useState('');
  const transferable = isAdding ? available : removable;
  // The balance can be negative.
  const maxAmount = SafeDecimal.max(0, transferable ?? Number.NaN).toDecimalPlaces(
    decimals,
    SafeDecimal.ROUND_DOWN,
  );
  const isUnanswered = useUnanswered(lockKey, dedupeKeyOf(amount, direction));
  // A pending or unanswered transfer may already have reduced the balance.
  const isTooMuch = !isBusy && !isUnanswered && maxAmount.lessThan(amount);
  // False while the balance is unknown.
  const isReady = maxAmount.greaterThanOrEqualTo(amount) && Number(amount) > 0;
  const liquidationText = () => {
    const price = isReady
      ? liquidationAt(new SafeDecimal(margin).plus(isAdding ? amount : `-${amount}`))
      : undefined;
    if (!price) return '--';
    return price.lessThanOrEqualTo(0)
      ? st('gf_safe_label')
      : `${num(price, priceFormat(displayedPair))} ${displayedPair.quoteDisplay}`;
  };
  const buttonText = () => {
    if (!Number(amount)) return st(isAdding ? 'margin_add' : 'margin_remove');
    const values = { amount: num(amount, { of: coin }), coin };
    return st(isAdding ? 'margin_add_button' : 'margin_remove_button', values);
  };
  const send = async () => {
    if (mayHaveSucceeded(await onMove(amount, direction))) onDone();
  };
  return (
    <SheetFrame
      title={st('margin_title', { pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}` })}
      onClose={onDone}
      actions={[
        {
          text: buttonText(),
          onPress: () => void send(),
          loading: isBusy,
          // A retry first looks for the earlier transfer.
          disabled: !isReady && !isUnanswered,
        },
      ]}
    >
      <View style={style.form}>
        <SliderTopBar
          items={[{ title: st('margin_add') }, { title: st('margin_remove') }]}
          index={isAdding ? 0 : 1}
          onSelected={(index) => {
            setDirection(index === 0 ? 'in' : 'out');
            setAmount('');
          }}
        />
        <TradeInputV2
          label={st('margin_amount')}
          value={amount}
          onTextChanged={setAmount}
          precision={decimals}
          suffix={coin}
          isError={isTooMuch}
        />
        <View>
          <ParamsList
            data={[
              {
                title: st('margin_now'),
                // Rounded up, like the margin on the position's card.
                value: `${num(margin, { ...marginFormat(quote), rounding: 'ceil' })} ${coin}`,
              },
              {
                title: st('margin_most'),
                value: `${num(maxAmount, marginFormat(quote))} ${coin}`,
              },
              { title: st('margin_liquidation'), value: liquidationText() },
            ]}
          />
        </View>
        {maxAmount.isNaN() && (
          // The key restarts the delay of the notice when the tab changes, as each tab needs other data.
          <MissingDataNotice key={direction} text={st('error_code_FIGURE_UNKNOWN')} onRetry={onRetry} />
        )}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles(() => ({
  form: { gap: 12 },
}));
