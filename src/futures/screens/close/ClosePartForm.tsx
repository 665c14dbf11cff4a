import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { useChoice } from '@/component/form/FormScope';
import { StaleNotice } from '@/component/list/StaleNotice';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { ClosedPart, CloseProfitText } from '@/futures/close/closeManualPosition';
import type { CloseResult, Closing } from '@/futures/close/closeResult';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { orderFeeTypeOf } from '@/futures/open/manual/futuresOrder';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';
import { PriceInput, QuantityInput } from '@/market/views/pair/pairInputs';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { RealizedProfitNote, useCloseProfitText } from './RealizedProfitNote';

/** Returns a share of the position, rounded down to the pair's decimals. A share of 1 isn't rounded, so that nothing is left. */
export const shareOf = (positionQuantity: string, share: number, decimals: number): string => {
  const positionSize = new SafeDecimal(positionQuantity).abs();
  return (share >= 1 ? positionSize : positionSize.times(share).toDecimalPlaces(decimals)).toFixed();
};

/** The quantity to close. A chosen share follows the position size; a typed quantity doesn't. */
export const useCloseSize = (positionSize: string, symbol: ExchangeSymbol) => {
  const [size, setSize] = useChoice<{ share: number } | { typed: string }>('closedSize', { share: 1 });
  const total = new SafeDecimal(positionSize);
  const quantity = 'typed' in size ? size.typed : shareOf(positionSize, size.share, symbol.amount);
  /**
   * Returns the position size that the user could read before the press, without what another device adds right before it. The
   * size is both the displayed text and the returned value.
   */
  const getSettledSize = useSettledValue(positionSize, positionSize);
  return {
    quantity,
    /** The quantity to send on a press, and the share if the user chose one. */
    getClosedPart: (): ClosedPart =>
      'typed' in size
        ? { quantity: size.typed }
        : { quantity: shareOf(getSettledSize(), size.share, symbol.amount), share: size.share },
    share:
      'share' in size
        ? size.share
        : total.isZero()
          ? 0
          : SafeDecimal.min(1, new SafeDecimal(quantity).div(total)).toNumber(),
    isTooMuch: new SafeDecimal(quantity).greaterThan(total),
    setQuantity: (typed: string) => setSize({ typed }),
    setShare: (share: number) => setSize({ share }),
  };
};

interface SizeProps {
  /** The displayed pair. */
  symbol: ExchangeSymbol;
  /** Unsigned size of the position, in units of the displayed pair. `NaN` if unknown. */
  openQuantity: string;
  size: Omit<ReturnType<typeof useCloseSize>, 'getClosedPart'>;
}

/** Inputs for the quantity to close: a number or a share. */
export const CloseSizeFields = ({ symbol, openQuantity, size }: SizeProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { quantity, share, isTooMuch, setQuantity, setShare } = size;
  const kind = useAppPreferences('futuresPercentageRateSetting');
  if (Number.isNaN(Number(openQuantity)))
    return (
      <StaleNotice
        withoutMargins
        text={st('error_code_FIGURE_UNKNOWN')}
        onRetry={() => {
          refreshAccountDetail();
          refreshActiveOrders();
        }}
      />
    );
  return (
    <>
      <QuantityInput
        symbol={symbol}
        label={st('close_quantity')}
        value={quantity}
        onTextChanged={setQuantity}
        // A position can have more decimals than the pair's orders.
        precision={Math.max(symbol.amount, new SafeDecimal(openQuantity).decimalPlaces())}
        isError={isTooMuch}
      />
      {isTooMuch && <ErrorText style={style.warning}>{st('close_qty_gt_position_qty_warning')}</ErrorText>}
      <FractionPicker label={st('close_share')} share={share} onChange={setShare} kind={kind} />
    </>
  );
};

interface Props {
  /** The traded pair. */
  symbol: ExchangeSymbol;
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
  /** The reason why only the whole position can be closed, if that is so. */
  onlyWhole?: string;
  /** Shown above the fields: a selector of the closing method, or the slippage limit. */
  ways?: ReactNode;
  /** Further effects of closing this quantity. */
  more?: (quantity: string) => ReactNode;
  /** Converts a displayed quantity to the units of the traded pair, if they differ. */
  tradedOf?: (quantity: string) => Numeric;
  resultOf: (closing: Closing) => CloseResult;
  /** Sends the order. `closeProfitText` returns the text about the profit of this closing, given the position's total profit. */
  onSend: (
    chosen: ClosedPart & { price?: string; latestPrice?: number; closeProfitText: CloseProfitText },
  ) => Promise<ChangeOutcome>;
  onDone: () => void;
}

/** Closes a manual or one-click position, or a part of it. */
export const ClosePartForm = (props: Props) => {
  const { symbol, displayedPair = symbol, isLong, openQuantity, lockKey, limitSide, ways, more } = props;
  const isLimit = limitSide !== undefined;
  const { tradedOf = (amount) => amount, resultOf, onSend, onDone } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { base, quote, precision } = symbol;
  const { baseDisplay: coin } = displayedPair;
  const latestPrice = useTicker({ base, quote })?.latest;
  const displayedPrice =
    displayedPair === symbol
      ? latestPrice
      : parsePriceForMode(latestPrice, displayedPair, symbol.options?.futuresMode);
  const isBusy = useBusy(lockKey);
  const size = useCloseSize(openQuantity, displayedPair);
  const { quantity, share, isTooMuch } = size;
  const [enteredPrice, setPrice] = useState<string>();
  // Set once from the first known price, so that the field doesn't change while the user types.
  if (isLimit && enteredPrice === undefined && latestPrice !== undefined)
    setPrice(new SafeDecimal(latestPrice).toFixed(precision));
  const price = enteredPrice ?? '';
  const isSizeKnown = !Number.isNaN(Number(openQuantity));
  // If the size becomes unknown after the user chose a part, the whole position must not be closed instead.
  const onlyWhole = isSizeKnown || share === 1 ? props.onlyWhole : undefined;
  const hasQuantity = isSizeKnown ? new SafeDecimal(quantity).greaterThan(0) : onlyWhole !== undefined;
  const isReady = hasQuantity && (!isLimit || Number(price) > 0);
  const displayedQuantity = num(quantity);
  const feeText = useFeeText(symbol);
  const rates = useKnownFeeRate(symbol.symbol);
  // A limit price that can be filled immediately costs the taker fee.
  const closingFeeType = limitSide
    ? orderFeeTypeOf({ orderType: 'LIMIT', side: limitSide, price, curPrice: latestPrice })
    : 'taker';
  // An order that can be filled immediately trades at the market, even if its limit allows a worse price.
  const isAtMarket = !isLimit || (Number(price) > 0 && closingFeeType === 'taker');
  const closingPrice = isAtMarket ? latestPrice : price;
  const closing = Number(closingPrice)
    ? { quantity: tradedOf(quantity), price: closingPrice ?? 0 }
    : undefined;
  const value = closing && new SafeDecimal(closing.quantity).times(closing.price);
  const closeResult = closing && rates ? resultOf({ ...closing, rates, feeType: closingFeeType }) : undefined;
  const resultText = useCloseProfitText();
  const estimatedProfitText = resultText(closeResult?.result, quote);

  const note = () =>
    onlyWhole ?? (isLimit && closingFeeType === 'maker' ? st('close_limit_note') : undefined);

  const buttonText = () => {
    if (!isSizeKnown || !isReady) return st('future_operation_close_position');
    return isLimit
      ? st('close_send_limit', { quantity: displayedQuantity, coin, price: num(price) })
      : st('close_send_market', { quantity: displayedQuantity, coin });
  };
  const closeProfitText: CloseProfitText = (total) => {
    const amount = resultText(total, quote);
    return amount && st('close_brought', { amount });
  };
  const send = async () => {
    const outcome = await onSend({
      ...size.getClosedPart(),
      latestPrice,
      closeProfitText,
      ...(isLimit && { price }),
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
          disabled: !isReady || isTooMuch,
        },
      ]}
    >
      <View style={style.form}>
        {ways}
        {isLimit && (
          <PriceInput symbol={symbol} label={st('word_price')} value={price} onTextChanged={setPrice} />
        )}
        {onlyWhole === undefined && (
          <CloseSizeFields symbol={displayedPair} openQuantity={openQuantity} size={size} />
        )}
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
              { title: st('futures_fee_estimate'), value: feeText(value, closingFeeType) },
              {
                title: st('close_pnl_after_fees'),
                value: estimatedProfitText ?? '--',
              },
            ]}
          />
          <RealizedProfitNote sums={[{ coin: quote, sum: closeResult?.booked }]} />
        </View>
        {more?.(quantity)}
        {note() !== undefined && <Text style={style.note}>{note()}</Text>}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  warning: { marginTop: -4, ...font.label, color: t.colorWarning },
  note: { ...font.label, color: t.secondary },
}));
