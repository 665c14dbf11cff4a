import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { oneClickInWork } from '../../oneClick/positionChanges';
import { closeOneClick, closePartOneClick } from '../../close/closeOneClick';
import { oneClickHolding } from '../../exits/useHolding';
import { heldBy, SimpleFuturesUtils } from '../../oneClick/SimpleFuturesUtils';
import { useFeeRate } from '../../pair/feeRates';
import { ClosePartForm } from './ClosePartForm';
import { type OrderFormProps, openOrderSheet } from '../pieces/orderSheet';
import { sizesOf } from '../pieces/sizes';
import { useOrderPair } from '../pieces/useOrderPair';
import { SlippageRow, useAdvisedSlippage } from '../pieces/SlippageRow';

const CloseForm = ({ order, onDone }: OrderFormProps) => {
  const st = useStr();
  const { pair, shown } = useOrderPair(order);
  const { taker } = useFeeRate(pair.symbol);
  const advised = useAdvisedSlippage(order, order.side);
  const [slippage, setSlippage] = useState('0');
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
      onlyWhole={
        SimpleFuturesUtils.isNotFullFilledOrder(order) ? st('sf_limit_close_confirm_desc') : undefined
      }
      ways={<SlippageRow slippage={slippage} advised={advised} onChange={setSlippage} />}
      gainAt={(quantity, price) => {
        const closed = tradedOf(quantity);
        const moved = new SafeDecimal(price).minus(new SafeDecimal(order.active_position_avg_price));
        return moved
          .times(held.isNegative() ? closed.negated() : closed)
          .minus(closed.times(price).times(taker));
      }}
      onSend={({ quantity }) => {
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
export const openCloseSheet = (order: SimpleFuturesOrder) => openOrderSheet(order, CloseForm, 440);
