import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useRxCheckableModal } from '@/component/alert/useRxCheckableModal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { atPrice, type Exit, type ExitMode, isSet, noExits, priceOf, problemOf } from '../../../exits/exit';
import { setByHand, type Target } from '../../../exits/setByHand';
import { useOrderHolding } from '../../../exits/useHolding';
import type { FilledForm } from '../../../open/fillForm';
import type { OrderEntry } from './orderEntry';

const none: Partial<Record<ExitMode, Partial<Exit>>> = {};

/** The take-profit and the stop-loss that an order brings along. */
export const useExits = (entry: OrderEntry, { form, figures }: FilledForm) => {
  const { side, hasExits, isClosing } = entry;
  const st = useStr();
  const [typed, setTyped] = useState(none);
  const { symbol } = form.symbol;
  const holding = useOrderHolding({
    symbol,
    side,
    quantity: form.amount,
    investSide: form.investSide,
    leverage: form.leverage ?? 1,
    price: form.price,
    triggerPrice: entry.kind === 'trigger' ? entry.triggerPrice : undefined,
    liquidation: figures?.liquidationPrice,
  });
  const watched = { tp: useAppPreferences('tpPriceType'), sl: useAppPreferences('slPriceType') };
  const { alertModal: askNearLiquidation } = useRxCheckableModal({
    title: st('futures_sl_liquid_price_warning_title'),
    content: st('futures_sl_liquid_price_warning_content'),
    cancelText: st('futures_sl_liquid_price_warning_cancel'),
    conformText: st('futures_sl_liquid_price_warning_continue'),
    checkable: false,
  });
  // What closes a position leaves nothing to guard.
  const isOn = hasExits && !isClosing;
  const exits = noExits.map((exit): Exit => ({
    ...exit,
    watched: watched[exit.mode],
    ...typed[exit.mode],
  }));
  const problems = isOn ? exits.map((exit) => problemOf(exit, holding)) : [];
  return {
    holding,
    /** Each with the price at which it closes, and what is wrong with it. */
    shown: isOn
      ? exits.map((exit, i) => ({ exit, price: priceOf(exit, holding), problem: problems[i] }))
      : [],
    change: (mode: ExitMode) => (part: Partial<Exit>) =>
      setTyped((last) => ({ ...last, [mode]: { ...last[mode], ...part } })),
    /** Throws what is wrong with them. Whether the stop-loss may come too late is up to the user. */
    check: () => {
      const wrong = problems.find((problem) => problem && problem.code !== 'LIQUIDATED');
      if (wrong) throw wrong;
      // Without a price it would not be set, and the order would stand unguarded.
      if (isOn && exits.some((exit) => isSet(exit) && !(Number(priceOf(exit, holding)) > 0)))
        throw { code: 'MISSING', message: st('tpsl_price_missing') };
      return problems.some(Boolean) ? askNearLiquidation() : undefined;
    },
    /** Sets them, once their order is placed. */
    place: (created: Pick<Target, 'orderId' | 'triggerId'>) => {
      const target = { symbol, positionSide: side === 'BUY' ? 'LONG' : 'SHORT', ...created } as const;
      if (isOn)
        void setByHand(
          target,
          exits.filter(isSet).map((exit) => atPrice(exit, holding)),
        );
    },
    empty: () => setTyped(none),
  };
};
