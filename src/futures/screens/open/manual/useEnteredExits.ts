import { useState } from 'react';
import type { Exit, ExitMode } from '@/futures/exits/exit';
import { withoutPrices } from '@/futures/exits/exitValues';
import type { CustomOrderSide } from '@/order/terms';

const noEnteredExits: Partial<Record<ExitMode, Partial<Exit>>> = {};

/** The user's input by kind of exit: take-profit (`tp`) and stop-loss (`sl`). */
export const useEnteredExits = (side: CustomOrderSide) => {
  const [enteredExits, setEnteredExits] = useState(noEnteredExits);
  // Prices for one side don't fit the other one.
  const [pricedSide, setPricedSide] = useState(side);
  if (side !== pricedSide) {
    setPricedSide(side);
    setEnteredExits(({ tp, sl }) => ({ tp: withoutPrices(tp), sl: withoutPrices(sl) }));
  }
  return {
    enteredExits,
    /** Replaces the exits of the same kinds. */
    replaceExits: (exits: readonly Exit[]) =>
      setEnteredExits((last) => ({ ...last, ...Object.fromEntries(exits.map((exit) => [exit.mode, exit])) })),
    changeExit: (mode: ExitMode, changes: Partial<Exit>) =>
      setEnteredExits((last) => ({ ...last, [mode]: { ...last[mode], ...changes } })),
    clearExits: () => setEnteredExits(noEnteredExits),
  };
};
