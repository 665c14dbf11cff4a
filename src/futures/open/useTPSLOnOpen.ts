import { useState } from 'react';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';

const isReturn = ({ by }: Exit) => !exitUnits[by].isPrice && !exitUnits[by].isMoney;

/** Returns are valid at any price. Prices and amounts belong to the order for which they were entered. */
const returnsOf = ([tp, sl]: Exits): Exits => {
  const [noProfit, noLoss] = noExits;
  return [isReturn(tp) ? tp : noProfit, isReturn(sl) ? sl : noLoss];
};

/** The take-profit and stop-loss of a form that opens positions in a pair. Another pair begins without. */
export const useTPSLOnOpen = ({ isAtMarket = false } = {}) => {
  const [held, setHeld] = useState({ isAtMarket, exits: noExits });
  const current = held.isAtMarket === isAtMarket ? held : { isAtMarket, exits: returnsOf(held.exits) };
  if (current !== held) setHeld(current);
  const [tp, sl] = current.exits;
  return {
    TPSL: current.exits,
    /** Changes those that are given. */
    setTPSL: (changed: readonly Exit[]) => {
      const newOf = (old: Exit) => changed.find(({ mode }) => mode === old.mode) ?? old;
      setHeld({ isAtMarket, exits: [newOf(tp), newOf(sl)] });
    },
  };
};
