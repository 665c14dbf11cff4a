/*
 * Opens a sheet that closes a one-click position fully or in part at the market price. `CloseForm`
 * gives the shared `ClosePartForm` the held quantity, a slippage row and two callbacks: one
 * estimates the gain, the other sends the request.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { closePosition, lowerPosition, oneClickInWork } from '../../../oneClick/positionChanges';
import { heldBy } from '../../../oneClick/SimpleFuturesUtils';
import { useFeeRate } from '../../../pair/feeRates';
import { oppositeOf } from '../../../terms/orders';
import { ClosePartForm } from '../../positions/ClosePartForm';
import { type OrderFormProps, openOrderSheet } from '../position/orderSheet';
import { useOrderPair } from '../position/useOrderPair';
import { SlippageRow, useAdvisedSlippage } from '../SlippageRow';

const CloseForm = ({ order, onDone }: OrderFormProps) => {
  const st = useStr();
  const { pair, shown } = useOrderPair(order);
  const { taker } = useFeeRate(pair.symbol);
  // Whoever closes a long position sells.
  const advised = useAdvisedSlippage(order, oppositeOf(order.side));
  const [slippage, setSlippage] = useState('0');
  // Signed: negative for a short position. The form gets the absolute quantity, while `gainAt`
  // needs the sign.
  const held = heldBy(order);
  return (
    <ClosePartForm
      symbol={pair}
      shown={shown}
      held={held.abs().toFixed()}
      thing={oneClickInWork(order.hm_order_id)}
      ways={<SlippageRow slippage={slippage} advised={advised} onChange={setSlippage} />}
      gainAt={(quantity, price) => {
        // For 0.01 bought at 60,000 and closed at 61,000 with a fee rate of 0.0005, the move earns
        // 10 and the fee takes 0.305, which leaves 9.695. A short position loses 10 and pays the
        // same fee: -10.305.
        const closed = new SafeDecimal(quantity);
        const moved = new SafeDecimal(price).minus(new SafeDecimal(order.active_position_avg_price));
        return moved
          .times(held.isNegative() ? closed.negated() : closed)
          .minus(closed.times(price).times(taker));
      }}
      onSend={({ quantity }) => {
        // A limit of "0" is left out of the request instead of being sent as zero.
        const market = Number(slippage) ? { slippage } : {};
        // With 0.0145 held, 0.0145 or more closes the position, and 0.01 only lowers it.
        return held.abs().lessThanOrEqualTo(quantity)
          ? closePosition(order, tellEnd(st('close_sent_market')), market)
          : lowerPosition(order, quantity, tellEnd(st('one_click_part_sent')), market);
      }}
      onDone={onDone}
    />
  );
};

/** Closes a one-click position, or a part of it. */
export const openCloseSheet = (order: SimpleFuturesOrder) => openOrderSheet(order, CloseForm, 440);
