import { createTpSl, useHedgeTPSLParams } from '../../exit/useTPSLParams';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { FilledForm } from '../../order/fillForm';
import type { OrderEntry } from './orderEntry';

/** The take-profit and the stop-loss that an order brings along. */
export const useExits = (entry: OrderEntry, { form, figures }: FilledForm) => {
  const { side, hasExits, isClosing } = entry;
  const common = {
    symbol: form.symbol.symbol,
    qty: form.amount,
    investSide: form.investSide,
    leverage: form.leverage ?? 1,
    price: form.price,
    orderTriggerPrice: entry.kind === 'trigger' ? entry.triggerPrice : undefined,
  };
  const tp = useHedgeTPSLParams({
    ...common,
    mode: 'tp',
    triggerPriceType: useAppPreferences('tpPriceType'),
  });
  const sl = useHedgeTPSLParams({
    ...common,
    mode: 'sl',
    triggerPriceType: useAppPreferences('slPriceType'),
  });
  // What is shown is reckoned for one side: a return of 10 % is another price for a seller.
  if (tp.orderSide !== side) tp.setOrderSide(side);
  if (sl.orderSide !== side) sl.setOrderSide(side);
  // What closes a position leaves nothing to guard.
  const isOn = hasExits && !isClosing;
  const liquidation = figures?.liquidationPrice.greaterThan(0) ? figures.liquidationPrice : undefined;
  const errorOf = (exit: typeof tp) => (isOn ? exit.validate(side, liquidation) : undefined);
  return {
    isOn,
    tp: { ...tp, error: errorOf(tp) },
    sl: { ...sl, error: errorOf(sl) },
    /** Throws what is wrong with them. */
    check: () => {
      const error = errorOf(tp) ?? errorOf(sl);
      if (error) throw error;
    },
    /** Sets them, once their order is placed. */
    place: (created: { orderId?: string; triggerId?: string }) => {
      if (isOn) void createTpSl([tp, sl], { side, ...created });
      tp.resetParams();
      sl.resetParams();
    },
  };
};
