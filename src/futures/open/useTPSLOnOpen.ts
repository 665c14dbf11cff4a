import { useState } from 'react';
import { StorageUtils } from '@/network/store/StorageUtils';
import { type Exit, type Exits, noExits } from '../exits/exit';
import { keptExits, readExits } from '../exits/keptExits';

const marketModeKey = 'SimpleFuturesTPSLKeyV2';

/** A price, or an amount, belongs to the position for which it was typed. */
const readMarketForm = (): Exits => {
  const [tp, sl] = readExits(StorageUtils.getString(marketModeKey)) ?? noExits;
  const [noProfit, noLoss] = noExits;
  return [tp.by === 'percent' || tp.by === 'trailing' ? tp : noProfit, sl.by === 'percent' ? sl : noLoss];
};

/** The take-profit and stop-loss of a form that opens a position. The market form remembers them. */
export const useTPSLOnOpen = ({ isAtMarket = false } = {}) => {
  const begin = () => ({ isAtMarket, exits: isAtMarket ? readMarketForm() : noExits });
  const [held, setHeld] = useState(begin);
  const current = held.isAtMarket === isAtMarket ? held : begin();
  if (current !== held) setHeld(current);
  const [tp, sl] = current.exits;
  return {
    TPSL: current.exits,
    /** Changes those that are given. */
    setTPSL: (changed: readonly Exit[]) => {
      const newOf = (old: Exit) => changed.find(({ mode }) => mode === old.mode) ?? old;
      const exits: Exits = [newOf(tp), newOf(sl)];
      if (isAtMarket) StorageUtils.setString(marketModeKey, keptExits(exits));
      setHeld({ isAtMarket, exits });
    },
  };
};
