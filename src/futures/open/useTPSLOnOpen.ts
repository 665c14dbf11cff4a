import { useState } from 'react';
import { type Exit, noExits } from '@/futures/exits/exit';

/** Take-profit and stop-loss of a form that opens positions. They stay for another order type. */
export const useTPSLOnOpen = () => {
  const [TPSL, setExits] = useState(noExits);
  return {
    TPSL,
    /** Replaces the exits of the given modes. */
    setTPSL: (changedExits: readonly Exit[]) => {
      const replacementOf = (exit: Exit) => changedExits.find(({ mode }) => mode === exit.mode) ?? exit;
      setExits(([tp, sl]) => [replacementOf(tp), replacementOf(sl)]);
    },
  };
};
