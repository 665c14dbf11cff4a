/*
 * Asks the user to confirm a spot order and reports the answer as an Observable of a boolean.
 * `confirmSpotOrder` opens the sheet and connects its two buttons to the answer. The sheet derives
 * the displayed size with the same function that builds the request, and can turn off later
 * confirmations by saving a preference.
 */
import { useState } from 'react';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { CheckBoxItem } from '@/component/choice/CheckBoxItem';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { processSpotUIOrderRequest, type SpotUIOrder } from '@/spot/oneClick/spotOrder';
import { SetAppPreferences } from '@/trade_api/choices/appPreferences';

interface Props {
  order: SpotUIOrder;
  /** The price at which the order goes out. */
  trigger?: string;
  onCancel: () => void;
  onConfirm: () => void;
}

/** Says what the request says: its numbers are cut to the pair's decimals. */
const SpotTradeConfirm = ({ order, trigger, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const [isLastTime, setLastTime] = useState(false);
  const { symbol, side, price } = order;
  // One of the two sizes is shown. An order with `spending` is sized in the quote coin, such as
  // "50 USDT"; without it, `amount` counts the base coin, such as "0.01 BTC".
  const { amount, spending } = processSpotUIOrderRequest(order);
  const size =
    spending === undefined
      ? `${String(amount)} ${symbol.baseDisplay}`
      : `${String(spending)} ${symbol.quoteDisplay}`;
  // The checkbox is saved only here, so ticking it and then cancelling leaves confirmations on.
  // The preference is set before the answer goes out.
  const confirm = () => {
    if (isLastTime) SetAppPreferences('spotTradeOrder', false);
    onConfirm();
  };
  return (
    <SheetFrame
      title={st('spot_order_confirm')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st(side === 'BUY' ? 'spot_order_buy' : 'spot_order_sell'), onPress: confirm },
      ]}
    >
      <ParamsList
        data={[
          { title: st('spot_order_pair'), value: `${symbol.baseDisplay}/${symbol.quoteDisplay}` },
          ...(trigger === undefined
            ? []
            : [{ title: st('spot_order_trigger'), value: `${trigger} ${symbol.quoteDisplay}` }]),
          {
            title: st('spot_order_price'),
            value: price ? `${price} ${symbol.quoteDisplay}` : st('spot_order_best_price'),
          },
          { title: st('spot_order_amount'), value: size },
        ]}
      />
      <CheckBoxItem title={st('dont_show_dialog')} checkState={isLastTime} onCheck={setLastTime} />
    </SheetFrame>
  );
};

/**
 * Emits true for the confirm button and false if the sheet is left, which includes the cancel
 * button. A trigger adds a row to the list, hence the larger number for the sheet.
 */
export const confirmSpotOrder = (order: SpotUIOrder, trigger?: string): Observable<boolean> =>
  ask<boolean>(
    inSheet([trigger === undefined ? 360 : 400]),
    ({ answer, leave }) => (
      <SpotTradeConfirm order={order} trigger={trigger} onCancel={leave} onConfirm={answer(true)} />
    ),
    { ifLeft: false },
  );
