import { useState } from 'react';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import type { WithoutUnknowns } from '@/order/terms';
import { editTriggerOrder } from './editTriggerOrder';
import { useTPSLByOrderId } from './liveTriggers';
import { checkTriggerForm, toTriggerForm, type TriggerForm } from './triggerForm';
import type { FutureTriggerOrder } from './triggerOrder';

interface Options {
  order: WithoutUnknowns<FutureTriggerOrder>;
  symbolInfo: ExchangeSymbol;
  active?: boolean;
}

/** State of the form that edits a trigger order. */
export const useEditTriggerOrder = ({ order, symbolInfo, active = true }: Options) => {
  // Asks the user for verification if the server rejects the new order without it.
  const { createOrderVerify: askUserToVerify } = useCreateOrderCheck();
  const [form, setForm] = useState(() => toTriggerForm(order));
  const pair = { base: symbolInfo.base, quote: symbolInfo.quote, isActive: active };
  const latest = useTicker(pair)?.latest;
  const mark = useFuturesIndex(pair)?.mark_price;
  const { tpOrder, slOrder } = useTPSLByOrderId(order.trigger_id, active);

  const currentPrice = form.priceType === 'MARKPRICE' ? mark : latest;
  // The take-profit and the stop-loss that are attached to the trigger order.
  const exitOrders = [tpOrder, slOrder].filter((exitOrder) => exitOrder !== undefined);
  const terms = { order, symbolInfo, currentPrice, exitOrders };
  return {
    form,
    change: (changes: Partial<TriggerForm>) => setForm((last) => ({ ...last, ...changes })),
    currentPrice,
    /** Validation error. */
    error: checkTriggerForm(form, terms),
    /** Replaces the order. `onCancelled` is called between cancelling the old one and placing the new one. */
    submit: (onCancelled?: () => void) => editTriggerOrder(form, { ...terms, askUserToVerify, onCancelled }),
  };
};
