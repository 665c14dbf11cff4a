import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { checkInvestInTriggerTPSL, checkTriggerPriceInput } from '@/bot/change/position/triggers';
import { isHedged } from '@/bot/futuresGrid/orderMode';
import { latestPrice } from '@/bot/latestPrice';
import type { FuturesGridFormProps } from '@/bot/screens/change/openBotSheet';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { inTheWayText } from './askRisks';

const problems = {
  empty: undefined,
  zero: 'input_number_greater_than_0',
  reached: 'bot_trigger_reached',
  liquidated: 'bot_trigger_liquidated',
} as const;

/** A typed price as the pair is traded, and what is wrong with it. */
const readPrice = (typed: string, { grid, symbol }: Pick<FuturesGridFormProps, 'grid' | 'symbol'>) => {
  const price = parseInputPriceToReal(typed, tradedDecimals(symbol), grid.mode);
  const isSafe = isHedged(grid);
  const wrong = checkTriggerPriceInput({
    price: typed && (price ?? '0'),
    currentPrice: latestPrice(symbol),
    liquidationUp: isSafe ? undefined : grid.estimate_liquidation_price_up,
    liquidationDown: isSafe ? undefined : grid.estimate_liquidation_price_down,
  });
  return { price, id: wrong && problems[wrong] };
};

/** Whether a futures grid is changed at once, or at a price: as that was typed, and as its pair is traded. */
export const useTriggerPrice = ({ order, grid, symbol, shown }: Omit<FuturesGridFormProps, 'onDone'>) => {
  const st = useStr();
  const [isWaiting, setWaiting] = useState(false);
  const [typed, onChange] = useState('');
  const { price, id } = readPrice(typed, { grid, symbol });
  const inTheWay = (isWaiting && checkInvestInTriggerTPSL(order, typed)) || undefined;
  return {
    isWaiting,
    /** Nothing where it doesn't wait. */
    condition: isWaiting ? price : undefined,
    isWhole: !isWaiting || (price !== undefined && id === undefined),
    /** It waits for a price that nobody has named yet. */
    lacksPrice: isWaiting && price === undefined,
    ways: {
      titles: [st('bot_now'), st('bot_at_price')],
      index: isWaiting ? 1 : 0,
      onSelected: (index: number) => setWaiting(index === 1),
    },
    /** The stop that would end the bot before its price is reached. */
    inTheWay,
    /** What `TriggerPrice` shows. */
    field: {
      typed,
      onChange,
      problem: id && st(id),
      warning: inTheWay && inTheWayText(inTheWay),
      real: price,
      order,
      grid,
      shown,
    },
  };
};
