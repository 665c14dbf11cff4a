import { useLocale, useStr } from '@/base/texts/translate';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type Exit, type Exits, isExitSet, noExits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitsFollowUp, type OrderWithExits } from '@/futures/exits/exitsFollowUp';
import { exitPriceOf, toPriceExit, withLimit } from '@/futures/exits/exitValues';
import { useOrderPositionToExitAt } from '@/futures/exits/manualPositionToExit';
import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { isClosingOnly } from '@/futures/open/manual/orderFigures';
import { localNumber } from '@/network/number/localNumber';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { OrderEntry } from './orderEntry';
import { firstPriceOf } from './typedOrder';
import { useEnteredExits } from './useEnteredExits';
import { useExitCheck } from './useExitCheck';

const loadSheet = () => import('./openExitsOfForm');

/**
 * Take-profit and stop-loss ("exits") of the futures order in the form. They close the position that the order opens. Each part of
 * a split order gets the same ones.
 *
 * `enteredExits` is the user's input, and `exits` adds the defaults. `activeExits` is empty if the order has no exits, and
 * `exitsToSet` leaves out those without a value.
 */
export const useExits = (entry: OrderEntry, { form, figures }: Pick<CalculatedForm, 'form' | 'figures'>) => {
  const { side, hasExits, isClosing: isReduceOnly } = entry;
  const st = useStr();
  const locale = useLocale();
  const { enteredExits, replaceExits, changeExit, clearExits } = useEnteredExits(side);
  const { symbol } = form.symbol;
  const order = {
    symbol,
    side,
    quantity: form.amount,
    investSide: form.investSide,
    leverage: form.leverage ?? 1,
    // Quantity that only closes an opposite position.
    closing: figures?.closing,
    price: entry.kind === 'grid' ? firstPriceOf(entry) : form.price,
    triggerPrice: entry.kind === 'trigger' ? entry.triggerPrice : undefined,
    // While the order would only close an opposite position, this figure is the liquidation price of the rest of that one, and not
    // of the position that the exits close.
    liquidation: figures && !isClosingOnly(figures) ? figures.liquidationPrice.toFixed() : undefined,
  };
  /** Describes the position that the order will open, to validate the exits: at the current prices, or at given ones. */
  const positionToExitAt = useOrderPositionToExitAt(order);
  const positionToExit = positionToExitAt();
  const watchedPriceTypes = { tp: useAppPreferences('tpPriceType'), sl: useAppPreferences('slPriceType') };
  const withEnteredValues = (exit: Exit): Exit => ({
    ...exit,
    watched: watchedPriceTypes[exit.mode],
    ...enteredExits[exit.mode],
    // Each part of a split order has its own exits, which close all of it.
    ...(entry.kind === 'grid' && { quantity: undefined }),
  });
  const [tp, sl] = noExits;
  // An exit can close with a limit order. Until the user enters the limit, `withLimit` sets it to the price that triggers the exit.
  const exits: Exits = [
    withLimit(withEnteredValues(tp), positionToExit),
    withLimit(withEnteredValues(sl), positionToExit),
  ];
  // Reduce-only orders open nothing that exits could protect.
  const canHaveExits = hasExits && !isReduceOnly;
  // Nor does a market order that is no larger than an opposite position. Other kinds of orders wait, and open a position if the
  // opposite one is gone by then.
  const opensNothing = entry.kind === 'market' && figures !== undefined && isClosingOnly(figures);
  const activeExits: readonly Exit[] = canHaveExits && !opensNothing ? exits : [];
  const problems = activeExits.map((exit) => exitProblemOf(exit, positionToExit));
  const exitsToSet = activeExits.filter(isExitSet);
  const check = useExitCheck({ exitsToSet, problems, positionToExit, positionToExitAt });
  const openMore = useStableCallback(async () => {
    const { openExitsOfForm } = await loadSheet();
    openExitsOfForm({ order, exits, hasQuantity: entry.kind !== 'grid', onEnter: replaceExits });
  });
  return {
    positionToExit,
    /** Each exit with its closing price and its error, if any. */
    shown: activeExits.map((exit, i) => ({
      exit,
      price: exitPriceOf(exit, positionToExit),
      problem: problems[i],
    })),
    /** Summary of watched price, order type and quantity. */
    summaryOf: ({ watched: type, limit, quantity }: Exit): string =>
      [
        st(type === 'MARKPRICE' ? 'future_sl_mark_price' : 'future_sk_last_price'),
        limit === undefined ? st('market_order') : `${st('limit_order')} ${localNumber(limit, locale)}`,
        quantity && `${localNumber(quantity, locale)} ${form.symbol.baseDisplay}`,
      ]
        .filter(Boolean)
        .join(' · '),
    /** The user has turned on exits, but none are set, as the order only reduces a position. */
    areIgnored: canHaveExits && opensNothing,
    /** Opens a sheet with all settings of the exits. */
    openMore,
    change: changeExit,
    check,
    isSet: exitsToSet.length > 0,
    /** Sets the exits after the order is placed. */
    followUp: (placed: OrderWithExits['placed']): FollowUp => {
      const pricedExits = exitsToSet.map((exit) => toPriceExit(exit, positionToExit));
      return createFollowUp(exitsFollowUp, { placed, exits: pricedExits });
    },
    clear: clearExits,
  };
};
