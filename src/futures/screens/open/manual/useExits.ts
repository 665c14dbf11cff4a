import { useLocale, useStr } from '@/base/texts/translate';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type Exit, type Exits, isExitSet, noExits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitsFollowUp, type OrderWithExits } from '@/futures/exits/exitsFollowUp';
import { exitPriceOf, toPriceExit, withLimit } from '@/futures/exits/exitValues';
import { type PlannedOrder, useOrderPositionToExitAt } from '@/futures/exits/manualPositionToExit';
import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { isClosingOnly } from '@/futures/open/manual/orderFigures';
import { localNumber } from '@/network/number/localNumber';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { OrderEntry } from './orderEntry';
import { firstPriceOf } from './typedOrder';
import { useEnteredExits } from './useEnteredExits';
import { useExitCheck } from './useExitCheck';

const loadSheet = () => import('./openExitsOfForm');

type Calculated = Pick<CalculatedForm, 'form' | 'figures'>;

/** The order in the form, to calculate the position that it will open. */
const plannedOrderOf = (entry: OrderEntry, { form, figures }: Calculated): PlannedOrder => {
  // If the order only closes an opposite position, `figures` has the liquidation price of that one, which the exits don't protect.
  const opensPosition = figures !== undefined && !isClosingOnly(figures);
  return {
    symbol: form.symbol.symbol,
    side: entry.side,
    quantity: form.amount,
    investSide: form.investSide,
    leverage: form.leverage ?? 1,
    closing: figures?.closing,
    price: entry.kind === 'grid' ? firstPriceOf(entry) : form.price,
    triggerPrice: entry.kind === 'trigger' ? entry.triggerPrice : undefined,
    liquidation: opensPosition ? figures.liquidationPrice.toFixed() : undefined,
  };
};

/** Whether the order only closes a part of an opposite position, or all of it. Exits would then have nothing to close. */
const opensNothing = ({ kind }: OrderEntry, figures: Calculated['figures']): boolean => {
  // Other kinds of orders wait, and open a position if the opposite one is gone by then.
  if (kind !== 'market') return false;
  return figures !== undefined && isClosingOnly(figures);
};

/** Returns a function that summarizes the watched price, order type and quantity of an exit. `coin`: unit of the quantity. */
const useExitSummary = (coin: string) => {
  const st = useStr();
  const locale = useLocale();
  return ({ watched, limit, quantity }: Exit): string =>
    [
      st(watched === 'MARKPRICE' ? 'future_sl_mark_price' : 'future_sk_last_price'),
      limit === undefined ? st('market_order') : `${st('limit_order')} ${localNumber(limit, locale)}`,
      quantity && `${localNumber(quantity, locale)} ${coin}`,
    ]
      .filter(Boolean)
      .join(' · ');
};

/**
 * Take-profit and stop-loss ("exits") of the futures order in the form. They close the position that the order opens. Each part of
 * a split order gets the same ones.
 */
export const useExits = (entry: OrderEntry, { form, figures }: Calculated) => {
  const isSplit = entry.kind === 'grid';
  const summaryOf = useExitSummary(form.symbol.baseDisplay);
  const { enteredExits, replaceExits, changeExit, clearExits } = useEnteredExits(entry.side);
  const order = plannedOrderOf(entry, { form, figures });
  /** Describes the position that the order will open, to validate the exits: at the current prices, or at given ones. */
  const positionToExitAt = useOrderPositionToExitAt(order);
  const positionToExit = positionToExitAt();
  const watchedPriceTypes = { tp: useAppPreferences('tpPriceType'), sl: useAppPreferences('slPriceType') };
  /** Adds the user's input to an empty exit. */
  const fillIn = (emptyExit: Exit): Exit => {
    const exit = {
      ...emptyExit,
      watched: watchedPriceTypes[emptyExit.mode],
      ...enteredExits[emptyExit.mode],
      // Each part of a split order has its own exits, which close all of it.
      ...(isSplit && { quantity: undefined }),
    };
    // An exit can close with a limit order. Until the user enters the limit, it is the price that triggers the exit.
    return withLimit(exit, positionToExit);
  };
  const [emptyTakeProfit, emptyStopLoss] = noExits;
  const exits: Exits = [fillIn(emptyTakeProfit), fillIn(emptyStopLoss)];

  const areTurnedOn = entry.hasExits && !entry.isClosing;
  const areIgnored = areTurnedOn && opensNothing(entry, figures);
  const displayedExits: readonly Exit[] = areTurnedOn && !areIgnored ? exits : [];
  const problems = displayedExits.map((exit) => exitProblemOf(exit, positionToExit));
  const exitsToSet = displayedExits.filter(isExitSet);
  const check = useExitCheck({ exitsToSet, problems, positionToExit, positionToExitAt });
  const openMore = useStableCallback(async () => {
    const { openExitsOfForm } = await loadSheet();
    openExitsOfForm({ order, exits, hasQuantity: !isSplit, onEnter: replaceExits });
  });
  return {
    positionToExit,
    /** Each exit with its closing price and its error, if any. */
    shown: displayedExits.map((exit, i) => ({
      exit,
      price: exitPriceOf(exit, positionToExit),
      problem: problems[i],
    })),
    summaryOf,
    /** The user has turned on exits, but none are set, as the order only reduces a position. */
    areIgnored,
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
