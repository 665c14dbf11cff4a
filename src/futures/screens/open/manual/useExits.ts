import { useState } from 'react';
import { useLocale, useStr } from '@/base/texts/translate';
import type { CheckWarning } from '@/change/checks';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { AlertOb } from '@/component/alert/AlertOb';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import {
  type Exit,
  type ExitMode,
  type Exits,
  isExitSet,
  noExits,
  withoutPrices,
} from '@/futures/exits/exit';
import { exitPriceProblemOf, type ExitProblem, exitProblemOf } from '@/futures/exits/exitProblems';
import { exitsFollowUp, type OrderWithExits } from '@/futures/exits/exitsFollowUp';
import { exitPriceOf, toPriceExit, withLimit } from '@/futures/exits/exitValues';
import { useOrderPositionToExitAt } from '@/futures/exits/manualPositionToExit';
import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { isClosingOnly } from '@/futures/open/manual/orderFigures';
import type { fetchCurrentPrices } from '@/futures/open/sharedPrices';
import { localNumber } from '@/network/number/localNumber';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { OrderEntry } from './orderEntry';
import { firstPriceOf } from './typedOrder';

const loadSheet = () => import('./openExitsOfForm');

/** Throws the first problem that blocks the order. "LIQUIDATED", a stop-loss beyond the liquidation price, is only a warning. */
const throwFirstProblem = (problems: readonly (ExitProblem | undefined)[]) => {
  const blocking = problems.find((problem) => problem && problem.code !== 'LIQUIDATED');
  if (blocking) throw blocking;
};

/** The user's input by kind of exit: take-profit (`tp`) and stop-loss (`sl`). */
const noEnteredExits: Partial<Record<ExitMode, Partial<Exit>>> = {};

/**
 * Take-profit and stop-loss ("exits") of the futures order in the form. They close the position that the order opens. Each part of
 * a split order gets the same ones.
 *
 * `enteredExits` is the user's input, `exits` adds the defaults, and `exitsToSet` are those that are set after the order is placed.
 */
export const useExits = (entry: OrderEntry, { form, figures }: Pick<CalculatedForm, 'form' | 'figures'>) => {
  const { side, hasExits, isClosing: isReduceOnly } = entry;
  const st = useStr();
  const locale = useLocale();
  const [enteredExits, setEnteredExits] = useState(noEnteredExits);
  // Prices for one side don't fit the other one.
  const [pricedSide, setPricedSide] = useState(side);
  if (side !== pricedSide) {
    setPricedSide(side);
    setEnteredExits(({ tp, sl }) => ({ tp: withoutPrices(tp), sl: withoutPrices(sl) }));
  }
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
  const confirmNearLiquidation = () =>
    AlertOb({
      title: st('futures_sl_liquid_price_warning_title'),
      content: st('futures_sl_liquid_price_warning_content'),
      cancelText: st('futures_sl_liquid_price_warning_cancel'),
      okText: st('futures_sl_liquid_price_warning_continue'),
    });
  // A market order that is no larger than an opposite position only closes that. Like a reduce-only order, it opens nothing that
  // exits could protect. Other kinds of orders wait, and open a position if the opposite one is gone by then.
  const opensNothing = entry.kind === 'market' && figures !== undefined && isClosingOnly(figures);
  const areExitsActive = hasExits && !isReduceOnly && !opensNothing;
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
  const replaceExits = (changedExits: readonly Exit[]) =>
    setEnteredExits((last) => ({
      ...last,
      ...Object.fromEntries(changedExits.map((exit) => [exit.mode, exit])),
    }));
  const problems = areExitsActive ? exits.map((exit) => exitProblemOf(exit, positionToExit)) : [];
  const exitsToSet = areExitsActive ? exits.filter(isExitSet) : [];
  /**
   * Checks the exits against the current market price. Their quantity follows the order, which buys fewer coins for its money
   * if the price has risen.
   */
  const findCurrentProblems = async (currentPrices: ReturnType<typeof fetchCurrentPrices>) => {
    const { curPrice, markPrice } = await currentPrices;
    const latest = curPrice === undefined ? undefined : String(curPrice);
    const currentPositionToExit = positionToExitAt({ latest, mark: markPrice });
    // Exits entered as a return or an amount keep the closing price that the form displays.
    return exitsToSet.map((exit) =>
      exitPriceProblemOf(toPriceExit(exit, positionToExit), currentPositionToExit),
    );
  };
  const openMore = useStableCallback(async () => {
    const { openExitsOfForm } = await loadSheet();
    openExitsOfForm({ order, exits, hasQuantity: entry.kind !== 'grid', onEnter: replaceExits });
  });
  return {
    positionToExit,
    /** Each exit with its closing price and its error, if any. */
    shown: areExitsActive
      ? exits.map((exit, i) => ({ exit, price: exitPriceOf(exit, positionToExit), problem: problems[i] }))
      : [],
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
    areIgnored: hasExits && !isReduceOnly && opensNothing,
    /** Opens a sheet with all settings of the exits. */
    openMore,
    change: (mode: ExitMode, changes: Partial<Exit>) =>
      setEnteredExits((last) => ({ ...last, [mode]: { ...last[mode], ...changes } })),
    /**
     * Called before an order is sent, with current prices. Throws if an exit is invalid. A stop-loss beyond the liquidation price
     * only causes a warning.
     */
    check: async (
      _order: unknown,
      prices: ReturnType<typeof fetchCurrentPrices>,
    ): Promise<CheckWarning | void> => {
      // First the problems that the form displays, then those that the current market price would cause.
      throwFirstProblem(problems);
      if (!exitsToSet.length) return undefined;
      // Without a price the exit couldn't be set, and the position would have no stop-loss.
      const haveAllPrices = exitsToSet.every((exit) => Number(exitPriceOf(exit, positionToExit)) > 0);
      if (!haveAllPrices) throw { code: 'MISSING', message: st('tpsl_price_missing') };
      const currentProblems = await findCurrentProblems(prices);
      throwFirstProblem(currentProblems);
      return [...problems, ...currentProblems].some(Boolean)
        ? { about: 'nearLiquidation', ask: confirmNearLiquidation }
        : undefined;
    },
    isSet: exitsToSet.length > 0,
    /** Sets the exits after the order is placed. */
    followUp: (placed: OrderWithExits['placed']): FollowUp => {
      const pricedExits = exitsToSet.map((exit) => toPriceExit(exit, positionToExit));
      return createFollowUp(exitsFollowUp, { placed, exits: pricedExits });
    },
    clear: () => setEnteredExits(noEnteredExits),
  };
};
