import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ClosedPart } from '@/futures/close/closeManualPosition';
import type { ClosedAmount, CloseResult } from '@/futures/close/closeResult';
import type { CloseProfitText } from '@/futures/close/reportManualClose';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { CloseSizeFields, useCloseSize } from './CloseSizeFields';
import { RealizedProfitNote, useCloseProfitText } from './RealizedProfitNote';
import { useCloseEstimate } from './useCloseEstimate';

interface Props {
  tradedPair: ExchangeSymbol;
  /** The pair as displayed, if it differs from the traded one. */
  displayedPair?: ExchangeSymbol;
  /** Direction of the displayed pair; undefined if unknown. */
  isLong?: boolean;
  /** Unsigned size of the position, in units of the displayed pair. `NaN` if unknown. */
  openQuantity: string;
  /** Allows one change of the position at a time. */
  lockKey: string;
  /** Side of the limit order that closes the position; undefined for a market order. */
  limitSide?: CustomOrderSide;
  /** Text that explains why only the whole position can be closed. Undefined if the user can close a part. */
  wholeOnlyReason?: string;
  /** Shown above the other fields: tabs with the closing methods, or the slippage limit. */
  firstField?: ReactNode;
  /** Renders further effects of closing this quantity, below the fields. */
  renderEffects?: (quantity: string) => ReactNode;
  /** Converts a displayed quantity to the units of the traded pair, if they differ. */
  toTradedQuantity?: (quantity: string) => Numeric;
  /** Calculates the profit of closing this quantity at this price. */
  resultOf: (closing: ClosedAmount) => CloseResult;
  /** Sends the order. `closeProfitText` formats the profit for the message about the outcome. */
  onSend: (
    chosen: ClosedPart & { price?: string; latestPrice?: number; closeProfitText: CloseProfitText },
  ) => Promise<ChangeOutcome>;
  onDone: () => void;
}

/** Closes a manual or one-click position, or a part of it. */
export const ClosePartForm = (props: Props) => {
  const { tradedPair, displayedPair = tradedPair, isLong, openQuantity } = props;
  const { lockKey, limitSide, wholeOnlyReason } = props;
  const isLimit = limitSide !== undefined;
  const {
    firstField,
    renderEffects,
    toTradedQuantity = (amount) => amount,
    resultOf,
    onSend,
    onDone,
  } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { base, quote, precision } = tradedPair;
  const { baseDisplay: coin } = displayedPair;
  /** Price of the traded pair. */
  const latestPrice = useTicker({ base, quote })?.latest;
  const displayedPrice =
    displayedPair === tradedPair
      ? latestPrice
      : parsePriceForMode(latestPrice, displayedPair, tradedPair.options?.futuresMode);
  const isBusy = useBusy(lockKey);
  const size = useCloseSize(openQuantity, displayedPair);
  const { quantity, share, isTooMuch } = size;
  const [enteredPrice, setLimitPrice] = useState<string>();
  // Set once from the first known price, so that the field doesn't change while the user types.
  if (isLimit && enteredPrice === undefined && latestPrice !== undefined)
    setLimitPrice(new SafeDecimal(latestPrice).toFixed(precision));
  const limitPrice = enteredPrice ?? '';
  const isSizeKnown = !Number.isNaN(Number(openQuantity));
  // Only the whole position can be closed without its size. The size can also become unknown after the user has chosen a part.
  const isWaitingForSize = !isSizeKnown && (wholeOnlyReason === undefined || share !== 1);
  const isWholeOnly = wholeOnlyReason !== undefined && !isWaitingForSize;
  const isReady = () => {
    if (isWaitingForSize) return false;
    if (isLimit && !(Number(limitPrice) > 0)) return false;
    return !isSizeKnown || new SafeDecimal(quantity).greaterThan(0);
  };
  const displayedQuantity = num(quantity);
  const feeText = useFeeText(tradedPair);
  const { feeType, tradedValue, closeResult } = useCloseEstimate(
    { pair: tradedPair.symbol, quantity: toTradedQuantity(quantity), limitSide, limitPrice, latestPrice },
    resultOf,
  );
  const profitText = useCloseProfitText();

  const getNote = () => {
    if (isWholeOnly) return wholeOnlyReason;
    return isLimit && feeType === 'maker' ? st('close_limit_note') : undefined;
  };
  const note = getNote();

  const buttonText = () => {
    if (!isSizeKnown || !isReady()) return st('future_operation_close_position');
    return isLimit
      ? st('close_send_limit', { quantity: displayedQuantity, coin, price: num(limitPrice) })
      : st('close_send_market', { quantity: displayedQuantity, coin });
  };
  const closeProfitText: CloseProfitText = (total) => {
    const amount = profitText(total, quote);
    return amount && st('close_brought', { amount });
  };
  const send = async () => {
    const outcome = await onSend({
      ...size.getClosedPart(),
      latestPrice,
      closeProfitText,
      ...(isLimit && { price: limitPrice }),
    });
    if (mayHaveSucceeded(outcome)) onDone();
  };

  return (
    <SheetFrame
      title={st('close_position_title', {
        pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`,
      })}
      onClose={onDone}
      actions={[
        {
          text: buttonText(),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !isReady() || isTooMuch,
        },
      ]}
    >
      <View style={style.form}>
        {firstField}
        {isLimit && (
          <PriceInput
            symbol={tradedPair}
            label={st('word_price')}
            value={limitPrice}
            onTextChanged={setLimitPrice}
          />
        )}
        {!isWholeOnly && <CloseSizeFields symbol={displayedPair} openQuantity={openQuantity} size={size} />}
        <View>
          <ParamsList
            data={[
              ...(isLong === undefined
                ? []
                : [
                    {
                      title: st('reverse_direction'),
                      value: st(isLong ? 'tag_position_long' : 'tag_position_short'),
                    },
                  ]),
              { title: st('close_held'), value: `${num(openQuantity)} ${coin}` },
              {
                title: st('exits_current'),
                value: displayedPrice
                  ? `${num(displayedPrice, priceFormat(displayedPair))} ${displayedPair.quoteDisplay}`
                  : '--',
              },
              { title: st('futures_fee_estimate'), value: feeText(tradedValue, feeType) },
              {
                title: st('close_pnl_after_fees'),
                value: profitText(closeResult?.result, quote) ?? '--',
              },
            ]}
          />
          <RealizedProfitNote sums={[{ coin: quote, sum: closeResult?.earlierProfit }]} />
        </View>
        {renderEffects?.(quantity)}
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
