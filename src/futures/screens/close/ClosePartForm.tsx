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
import { StaleNotice } from '@/component/list/StaleNotice';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { BroughtText, ClosedPart } from '@/futures/close/closeByHand';
import type { CloseResult, Closing } from '@/futures/close/closeResult';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { ratePaidBy } from '@/futures/open/byHand/futuresOrder';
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
import { BookedEarlier, useResultText } from './BookedEarlier';

/** A share of what is held, cut to the pair's decimals. All of it isn't cut: nothing stays behind. */
export const shareOf = (positionQuantity: string, share: number, decimals: number): string => {
  const held = new SafeDecimal(positionQuantity).abs();
  return (share >= 1 ? held : held.times(share).toDecimalPlaces(decimals)).toFixed();
};

/** As a share it follows the position while that changes; a typed quantity stays as it is. */
export const useClosedSize = (held: string, symbol: ExchangeSymbol) => {
  const [size, setSize] = useState<{ share: number } | { typed: string }>({ share: 1 });
  const whole = new SafeDecimal(held);
  const quantity = 'typed' in size ? size.typed : shareOf(held, size.share, symbol.amount);
  /** What the user has read: what another device adds right before the press isn't meant. */
  const heldAsRead = useSettledValue(held, held);
  return {
    quantity,
    /** What a press means now: a quantity, and the share that was chosen for it, if one was. */
    meant: (): ClosedPart =>
      'typed' in size
        ? { quantity: size.typed }
        : { quantity: shareOf(heldAsRead(), size.share, symbol.amount), share: size.share },
    share:
      'share' in size
        ? size.share
        : whole.isZero()
          ? 0
          : SafeDecimal.min(1, new SafeDecimal(quantity).div(whole)).toNumber(),
    isTooMuch: new SafeDecimal(quantity).greaterThan(whole),
    setQuantity: (typed: string) => setSize({ typed }),
    setShare: (share: number) => setSize({ share }),
  };
};

interface SizeProps {
  symbol: ExchangeSymbol;
  held: string;
  size: Omit<ReturnType<typeof useClosedSize>, 'meant'>;
}

/** How much is closed: typed, or as a share. */
export const ClosedSize = ({ symbol, held, size }: SizeProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { quantity, share, isTooMuch, setQuantity, setShare } = size;
  const kind = useAppPreferences('futuresPercentageRateSetting');
  if (Number.isNaN(Number(held)))
    return (
      <StaleNotice
        isInForm
        text={st('close_held_unknown')}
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
        precision={Math.max(symbol.amount, new SafeDecimal(held).decimalPlaces())}
        isWrong={isTooMuch}
      />
      {isTooMuch && <ErrorText style={style.warning}>{st('close_qty_gt_position_qty_warning')}</ErrorText>}
      <FractionPicker label={st('close_share')} share={share} onChange={setShare} kind={kind} />
    </>
  );
};

interface Props {
  symbol: ExchangeSymbol;
  /** The pair by whose name and quantities the user knows it, where that is another. */
  shown?: ExchangeSymbol;
  /** Without a sign. */
  held: string;
  /** What takes one change of the position at a time. */
  lockKey: string;
  /** Of the order that closes at a limit; nothing where that is done at the market. */
  limitSide?: CustomOrderSide;
  /** Why only all of it can be closed, where that is so. */
  onlyWhole?: string;
  /** The choice between the ways to close, where there are several. */
  ways?: ReactNode;
  /** What else closing so much changes. */
  more?: (quantity: string) => ReactNode;
  /** So much in the units of the traded pair, where the user knows others. */
  tradedOf?: (quantity: string) => Numeric;
  resultOf: (closing: Closing) => CloseResult;
  onSend: (
    chosen: ClosedPart & { price?: string; latestPrice?: number; broughtText: BroughtText },
  ) => Promise<ChangeOutcome>;
  onDone: () => void;
}

/** Closes a position or a part of it, whichever kind it is of. */
export const ClosePartForm = (props: Props) => {
  const { symbol, shown = symbol, held, lockKey, limitSide, ways, more } = props;
  const isLimit = limitSide !== undefined;
  const { tradedOf = (amount) => amount, resultOf, onSend, onDone } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { base, quote, precision } = symbol;
  const { baseDisplay: coin } = shown;
  const latestPrice = useTicker({ base, quote })?.latest;
  const shownPrice =
    shown === symbol ? latestPrice : parsePriceForMode(latestPrice, shown, symbol.options?.futuresMode);
  const isBusy = useBusy(lockKey);
  const size = useClosedSize(held, shown);
  const { quantity, share, isTooMuch } = size;
  const [typed, setPrice] = useState<string>();
  // The price of the first moment: it doesn't move under the finger.
  if (isLimit && typed === undefined && latestPrice !== undefined)
    setPrice(new SafeDecimal(latestPrice).toFixed(precision));
  const price = typed ?? '';
  const closingPrice = isLimit ? price : latestPrice;
  const isHeldKnown = !Number.isNaN(Number(held));
  // Who has chosen a part doesn't mean all of it because its size is no longer told.
  const onlyWhole = isHeldKnown || share === 1 ? props.onlyWhole : undefined;
  const isSized = isHeldKnown ? new SafeDecimal(quantity).greaterThan(0) : onlyWhole !== undefined;
  const isReady = isSized && (!isLimit || Number(price) > 0);
  const shownQuantity = num(quantity);
  const feeText = useFeeText(symbol);
  const rates = useKnownFeeRate(symbol.symbol);
  const pays = limitSide
    ? ratePaidBy({ orderType: 'LIMIT', side: limitSide, price, curPrice: latestPrice })
    : 'taker';
  const closing = Number(closingPrice)
    ? { quantity: tradedOf(quantity), price: closingPrice ?? 0 }
    : undefined;
  const value = closing && new SafeDecimal(closing.quantity).times(closing.price);
  const back = closing && rates ? resultOf({ ...closing, rates, pays }) : undefined;
  const resultText = useResultText();
  const gainText = resultText(back?.result, quote);

  const buttonText = () => {
    if (!isHeldKnown) return st('future_operation_close_position');
    return isLimit
      ? st('close_send_limit', { quantity: shownQuantity, coin, price: num(price) })
      : st('close_send_market', { quantity: shownQuantity, coin });
  };
  /** Parts that were closed before have been told by themselves. */
  const broughtText: BroughtText = (total) => {
    const amount = resultText(back && total?.minus(back.booked), quote);
    return amount && st('close_brought', { amount });
  };
  const send = async () => {
    const end = await onSend({
      ...size.meant(),
      latestPrice,
      broughtText,
      ...(isLimit && { price }),
    });
    if (mayHaveSucceeded(end)) onDone();
  };

  return (
    <SheetFrame
      title={st('close_position_title', { pair: `${shown.baseDisplay}/${shown.quoteDisplay}` })}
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
        {onlyWhole === undefined && <ClosedSize symbol={shown} held={held} size={size} />}
        <View>
          <ParamsList
            data={[
              { title: st('close_held'), value: `${num(held)} ${coin}` },
              {
                title: st('exits_current'),
                value: shownPrice ? `${num(shownPrice, priceFormat(shown))} ${shown.quoteDisplay}` : '--',
              },
              { title: st('futures_fee_estimate'), value: feeText(value, pays) },
              {
                title: st('close_pnl_after_fees'),
                value: gainText ?? '--',
              },
            ]}
          />
          <BookedEarlier sums={[{ coin: quote, sum: back?.booked }]} />
        </View>
        {more?.(quantity)}
        <Text style={style.note}>{onlyWhole ?? st(isLimit ? 'close_limit_note' : 'close_market_note')}</Text>
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  warning: { marginTop: -4, ...font.label, color: t.colorWarning },
  note: { ...font.label, color: t.secondary },
}));
