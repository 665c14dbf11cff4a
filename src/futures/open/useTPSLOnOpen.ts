import { useState } from 'react';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';

const isReturn = ({ by }: Exit) => !exitUnits[by].isPrice && !exitUnits[by].isMoney;

/** Returns are valid at any price. Prices and amounts belong to the order for which they were entered. */
const returnsOf = ([tp, sl]: Exits): Exits => {
  const [noProfit, noLoss] = noExits;
  return [isReturn(tp) ? tp : noProfit, isReturn(sl) ? sl : noLoss];
};

/** Take-profit and stop-loss of a form that opens positions. Switching between market and other orders keeps returns only. */
export const useTPSLOnOpen = ({ isAtMarket = false } = {}) => {
  const [state, setState] = useState({ isAtMarket, exits: noExits });
  const current = state.isAtMarket === isAtMarket ? state : { isAtMarket, exits: returnsOf(state.exits) };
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
