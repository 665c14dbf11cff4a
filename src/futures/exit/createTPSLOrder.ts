import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { toast } from '@/component/toast/toast';
import type { CustomOrderType, FuturePositionSide } from '../terms/orders';
import type { TriggerPriceType } from '../terms/triggers';
import { type ExitMode, TPSLUtils } from './TPSLUtils';
import { type CreatedTrigger, sendTrigger, type TriggerRequest } from './triggerChanges';
import type { FutureTriggerOrder } from './triggerOrder';

export interface TPSLOrder {
  symbol: string;
  mode: ExitMode;
  positionSide: FuturePositionSide;
  triggerPrice: string;
  priceType: TriggerPriceType;
  /** `CLOSE` closes the whole position. */
  type?: CustomOrderType;
  price?: string;
  amount?: string;
  /** What it guards: an open order, a trigger order that waits, or a position. */
  orderId?: string;
  triggerId?: string;
  positionId?: string;
}

/** Sets a take-profit or a stop-loss once more, for an order that takes the place of the one it guarded. */
export const guardAgain = (
  guard: FutureTriggerOrder,
  guarded: Pick<TPSLOrder, 'orderId' | 'triggerId'>,
): TPSLOrder[] => {
  const mode = TPSLUtils.getOrderTPSLMode(guard);
  if (!mode) return [];
  const { symbol, position_side: positionSide, trigger_price_type: priceType, type, price, amount } = guard;
  const triggerPrice = guard.trigger_price ?? '';
  return [{ symbol, mode, positionSide, triggerPrice, priceType, type, price, amount, ...guarded }];
};

const requestOf = (order: TPSLOrder): TriggerRequest => ({
  symbol: order.symbol,
  type: order.type ?? 'MARKET_QTY',
  side: order.positionSide === 'LONG' ? 'SELL' : 'BUY',
  position_side: order.positionSide,
  trigger_order_id: order.orderId,
  trigger_trigger_id: order.triggerId,
  trigger_position_id: order.positionId,
  trigger_price: order.triggerPrice,
  trigger_price_type: order.priceType,
  trigger_type: TPSLUtils.getTriggerType(order.mode, order.positionSide),
  price: order.price,
  amount: order.amount,
});

/** Says nothing of its end: a take-profit and a stop-loss are told together. */
const createTPSLOrder = (order: TPSLOrder): Promise<End<CreatedTrigger>> =>
  change({
    thing: `futures/exit/${order.orderId ?? order.triggerId ?? order.positionId}/${order.mode}`,
    what: 'create',
    choice: requestOf(order),
    steps: sendTrigger,
    tell: () => {},
  });

const missing = {
  tp: { refused: 'tpsl_tp_not_set', unknown: 'tpsl_tp_unknown' },
  sl: { refused: 'tpsl_sl_not_set', unknown: 'tpsl_sl_unknown' },
} as const;

/** Names what is missing, in one message: a second one would cover the first. */
const tellMissing = (orders: readonly TPSLOrder[], ends: readonly End[]) => {
  const lines = orders.flatMap(({ mode }, i) => {
    const end = ends[i];
    if (end?.end !== 'refused' && end?.end !== 'unknown') return [];
    const reason = end.end === 'refused' && ErrorManager.localizeError(end.error).message;
    return [[$st(missing[mode][end.end]), reason].filter(Boolean).join(': ')];
  });
  if (lines.length) toast(lines.join('\n'), 6000);
};

/** Sets each for itself: one that fails neither stops nor hides the other. */
export const createTPSLOrders = async (
  orders: readonly TPSLOrder[],
  tell = tellMissing,
): Promise<End<CreatedTrigger>[]> => {
  const ends = await Promise.all(orders.map(createTPSLOrder));
  tell(orders, ends);
  return ends;
};
