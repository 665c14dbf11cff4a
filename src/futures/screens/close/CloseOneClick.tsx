/*
 * Builds the sheet that closes a one-click position or part of it at the market. The form works in
 * two units: the user types a quantity as the pair is shown, and `tradedOf` turns it into the
 * traded amount. Both the profit estimate and the sending go through `tradedOf`, so they agree on
 * what is closed.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { OneClickPosition } from '../../oneClick/OneClickPosition';
import { oneClickInWork } from '../../oneClick/oneClickInWork';
import { closeOneClick, closePartOneClick } from '../../close/closeOneClick';
import { oneClickHolding } from '../../exits/useHolding';
import { heldBy, isNotFullFilledOrder } from '../../oneClick/figures';
import { useFeeRate } from '../../pair/feeRates';
import { ClosePartForm } from './ClosePartForm';
import { type OneClickFormProps, openOneClickSheet } from '../pieces/oneClickSheet';
import { sizesOf } from '../pieces/sizes';
import { useOneClickPair } from '../pieces/useOneClickPair';
import { SlippageRow, useAdvisedSlippage } from '../pieces/SlippageRow';

const CloseForm = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const { pair, shown } = useOneClickPair(order);
  const { taker } = useFeeRate(pair.symbol);
  const advised = useAdvisedSlippage(order, order.side);
  const [slippage, setSlippage] = useState('0');
  // Signed: a negative amount is a short position. The sizes below use its absolute value, and
  // only the profit needs the sign.
  const held = heldBy(order);
  const { toShown, toTraded } = sizesOf(order, pair);
  const whole = toShown(held.abs().toFixed());
  /** All of it leaves no crumb. */
  const tradedOf = (quantity: string) =>
    new SafeDecimal(whole).lessThanOrEqualTo(quantity || 0)
      ? held.abs()
      : new SafeDecimal(toTraded(quantity));
  return (
    <ClosePartForm
      symbol={pair}
      shown={oneClickHolding(order, shown, taker).symbol}
      held={whole}
      thing={oneClickInWork(order.hm_order_id)}
      onlyWhole={isNotFullFilledOrder(order) ? st('sf_limit_close_confirm_desc') : undefined}
      ways={<SlippageRow slippage={slippage} advised={advised} onChange={setSlippage} />}
      gainAt={(quantity, price) => {
        const closed = tradedOf(quantity);
        const moved = new SafeDecimal(price).minus(new SafeDecimal(order.active_position_avg_price));
        // Price move times signed amount, less the taker fee on the closing value. A short of 2
        // opened at 100 and closed at 90 with a rate of 0.0005: -10 × -2 = 20, less 2 × 90 ×
        // 0.0005 = 0.09, gives 19.91.
        return moved
          .times(held.isNegative() ? closed.negated() : closed)
          .minus(closed.times(price).times(taker));
      }}
      onSend={({ quantity }) => {
        // An empty field and '0' both count as no limit, and the request then has no slippage at
        // all.
        const market = Number(slippage) ? { slippage } : {};
        const closed = tradedOf(quantity);
        return closed.equals(held.abs())
          ? closeOneClick(order, tellEnd(st('close_sent_market')), market)
          : closePartOneClick(order, closed, tellEnd(st('one_click_part_sent')), market);
      }}
      onDone={onDone}
    />
  );
};

/** Closes a one-click position, or a part of it. */
export const openCloseSheet = (order: OneClickPosition) => openOneClickSheet(order, CloseForm, 440);
