import { useState } from 'react';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';

const isPercentage = ({ by }: Exit) => by === 'percent' || by === 'trailing';

/** Clears prices and amounts, which belong to the order for which they were entered. Percentages are valid at any price. */
const keepPercentages = ([tp, sl]: Exits): Exits => {
  const [noTakeProfit, noStopLoss] = noExits;
  return [isPercentage(tp) ? tp : noTakeProfit, isPercentage(sl) ? sl : noStopLoss];
};

/**
 * Take-profit and stop-loss of a form that opens positions. Switching between market and other orders only keeps percentages.
 */
export const useTPSLOnOpen = ({ isAtMarket = false } = {}) => {
  const [state, setState] = useState({ isAtMarket, exits: noExits });
  const current =
    state.isAtMarket === isAtMarket ? state : { isAtMarket, exits: keepPercentages(state.exits) };
  if (current !== state) setState(current);
  const [tp, sl] = current.exits;
  return {
    TPSL: current.exits,
    /** Replaces the exits of the given modes. */
    setTPSL: (changedExits: readonly Exit[]) => {
      const replacementOf = (exit: Exit) => changedExits.find(({ mode }) => mode === exit.mode) ?? exit;
      setState({ isAtMarket, exits: [replacementOf(tp), replacementOf(sl)] });
    },
  };
};
