/*
 * Shows the form that closes a position, in whole or in part, at the market or at a limit price.
 * The quantity is held either as a share or as typed text, and the other of the two is derived
 * from it on each render, so the input and the share picker can't disagree. Quantity and price
 * then feed the estimated profit, the text of the button and the request. The sheet is left only
 * when the request ends in certain ways.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { SharePicker } from '@/component/choice/SharePicker';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { PriceInput, QuantityInput } from '@/market/views/pair/PairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { FuturesPosition } from '../../account/customAsset';
import { positionAt } from '../../account/positionAt';
import { positionInWork } from '../../order/closePositions';
import { closePosition, shareOf } from './closePosition';
import { openPositionSheet, type PositionFormProps } from './positionSheet';

const CloseForm = ({ position, onDone }: PositionFormProps) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(position.symbol);
  const { base, quote, baseDisplay: coin, quoteDisplay, amount: decimals, precision } = symbol;
  const latest = useTicker({ base, quote })?.latest;
  // Looked up by a key made from the position's id instead of being kept in this form's own state.
  const isBusy = useBusy(positionInWork(position.position_id));
  const shareKind = useAppPreferences('futuresPercentageRateSetting');
  const [isLimit, setLimit] = useState(false);
  const [price, setPrice] = useState('');
  // A share follows the position while it changes; a typed quantity stays as it is.
  const [size, setSize] = useState<{ share: number } | { typed: string }>({ share: 1 });

  // The position's quantity carries its direction in the sign. The form compares and shows sizes,
  // so it works with the absolute value.
  const held = new SafeDecimal(position.positionQuantity).abs();
  // Typed text is used as it is, while a share is computed again from the current position on each
  // render.
  const quantity = 'typed' in size ? size.typed : shareOf(position.positionQuantity, size.share, decimals);
  // For typed text the share is worked backwards: 0.2 of 0.5 held gives 0.4. Typing 0.8 would give
  // 1.6, which is capped at 1 for the picker, while `isTooMuch` still sees the full 0.8.
  const share =
    'share' in size ? size.share : SafeDecimal.min(1, new SafeDecimal(quantity).div(held)).toNumber();
  // Closing exactly what is held is allowed; only more than that blocks the button and shows the
  // warning.
  const isTooMuch = new SafeDecimal(quantity).greaterThan(held);
  const closingPrice = isLimit ? price : latest;
  // Values the position as if only the chosen quantity were held. Dividing by the absolute size
  // leaves just the sign: with -0.5 held and 0.2 chosen, -0.5 / 0.5 * 0.2 = -0.2. A size of zero
  // is caught first, as it can't be a divisor. With an empty, zero or missing price there is no
  // estimate and the row shows '--'.
  const gain = Number(closingPrice)
    ? new SafeDecimal(
        positionAt(
          {
            ...position,
            positionQuantity: held.isZero()
              ? '0'
              : new SafeDecimal(position.positionQuantity).div(held).times(quantity).toFixed(),
          },
          closingPrice ?? 0,
        ).unrealizedPnl,
      )
    : undefined;
  const shownQuantity = $num(quantity);
  // A market close needs no price, so the price is only checked for a limit.
  const isReady = new SafeDecimal(quantity).greaterThan(0) && (!isLimit || Number(price) > 0);

  // For a market close `isLimit && { price }` is false, and spreading false adds nothing, so the
  // request has no `price` key even if one was typed earlier.
  const send = async () => {
    const end = await closePosition(
      { position, quantity, ...(isLimit && { price }) },
      { symbol, latestPrice: latest },
    );
    // 'unknown' leaves the form just like 'accepted'. After any other end the sheet stays open
    // with its inputs kept.
    if (end.end === 'accepted' || end.end === 'unknown') onDone();
  };
  // `way` is the index of the tab: 0 is market, 1 is limit. The latest price is filled in only
  // while the field is empty, so a price typed before survives switching to market and back. If no
  // ticker has come yet, the field stays empty and the button disabled.
  const chooseWay = (way: number) => {
    setLimit(way === 1);
    if (way === 1 && price === '' && latest !== undefined)
      setPrice(new SafeDecimal(latest).toFixed(precision));
  };

  return (
    <SheetFrame
      title={$st('close_position_title', { pair: `${coin}/${quoteDisplay}` })}
      onClose={onDone}
      actions={[
        {
          text: isLimit
            ? $st('close_send_limit', { quantity: shownQuantity, coin, price: $num(price) })
            : $st('close_send_market', { quantity: shownQuantity, coin }),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !isReady || isTooMuch,
        },
      ]}
    >
      <View style={style.form}>
        <SliderTopBar
          items={[{ title: $st('close_at_market') }, { title: $st('close_at_limit') }]}
          index={isLimit ? 1 : 0}
          onSelected={chooseWay}
        />
        {isLimit && (
          <PriceInput symbol={symbol} label={$st('futures_price')} value={price} onTextChanged={setPrice} />
        )}
        <QuantityInput
          symbol={symbol}
          label={$st('close_quantity')}
          value={quantity}
          onTextChanged={(typed) => setSize({ typed })}
          precision={Math.max(decimals, held.decimalPlaces())}
          isWrong={isTooMuch}
        />
        {isTooMuch && <Text style={style.warning}>{$st('close_qty_gt_position_qty_warning')}</Text>}
        <SharePicker
          label={$st('close_share')}
          share={share}
          onChange={(next) => setSize({ share: next })}
          kind={shareKind}
        />
        <View>
          <ParamsList
            data={[
              { title: $st('close_held'), value: `${$num(held)} ${coin}` },
              {
                title: $st('close_est_pnl'),
                value: gain
                  ? `${$num(gain, { precision: getFuturesCoinPrecision(quote), rounding: 'floor', sign: 'always' })} ${quoteDisplay}`
                  : '--',
              },
            ]}
          />
        </View>
        <Text style={style.note}>{$st(isLimit ? 'close_limit_note' : 'close_market_note')}</Text>
      </View>
    </SheetFrame>
  );
};

export const openCloseSheet = (position: FuturesPosition) => openPositionSheet(position, CloseForm, 500);

const styles = createStyles((t) => ({
  form: { gap: 12 },
  warning: { marginTop: -4, fontSize: 12, lineHeight: 16, color: t.colorWarning },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
