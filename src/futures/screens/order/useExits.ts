import { createTpSl, useOrderExits } from '../../exit/useTPSLParams';
import { useStr } from '@/base/texts/translate';
import { useRxCheckableModal } from '@/component/alert/useRxCheckableModal';
import type { FilledForm } from '../../order/fillForm';
import type { OrderEntry } from './orderEntry';

/** The take-profit and the stop-loss that an order brings along. */
export const useExits = (entry: OrderEntry, { form, figures }: FilledForm) => {
  const { side, hasExits, isClosing } = entry;
  const { tp, sl } = useOrderExits(side, {
    symbol: form.symbol.symbol,
    qty: form.amount,
    investSide: form.investSide,
    leverage: form.leverage ?? 1,
    price: form.price,
    orderTriggerPrice: entry.kind === 'trigger' ? entry.triggerPrice : undefined,
  });
  const st = useStr();
  const { alertModal: askNearLiquidation } = useRxCheckableModal({
    title: st('futures_sl_liquid_price_warning_title'),
    content: st('futures_sl_liquid_price_warning_content'),
    cancelText: st('futures_sl_liquid_price_warning_cancel'),
    conformText: st('futures_sl_liquid_price_warning_continue'),
    checkable: false,
  });
  // What closes a position leaves nothing to guard.
  const isOn = hasExits && !isClosing;
  const liquidation = figures?.liquidationPrice.greaterThan(0) ? figures.liquidationPrice : undefined;
  const errorOf = (exit: typeof tp) => (isOn ? exit.validate(side, liquidation) : undefined);
  return {
    isOn,
    tp: { ...tp, error: errorOf(tp) },
    sl: { ...sl, error: errorOf(sl) },
    /** Throws what is wrong with them. Whether the stop-loss may come too late is up to the user. */
    check: () => {
      const errors = [errorOf(tp), errorOf(sl)].filter((error) => error !== undefined);
      const wrong = errors.find(({ code }) => code !== 'SL_LIQ_OFFSET_LIMIT');
      if (wrong) throw wrong;
      return errors.length ? askNearLiquidation() : undefined;
    },
    /** Sets them, once their order is placed. */
    place: (created: { orderId?: string; triggerId?: string }) => {
      if (isOn) void createTpSl([tp, sl], { side, ...created });
    },
    empty: () => {
      tp.resetParams();
      sl.resetParams();
    },
  };
};
