import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { checkInvestInTriggerTPSL, checkTriggerPriceInput } from '@/bot/change/position/triggers';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useChoice } from '@/component/form/FormScope';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { latestPrice } from '@/market/ticker/latestPrice';
import { earlyStopWarning } from './riskConfirmations';

/** Texts for the results of `checkTriggerPriceInput`. An empty field shows no error, but the form stays incomplete. */
const problems = {
  empty: undefined,
  zero: 'input_number_greater_than_0',
  reached: 'bot_trigger_reached',
  liquidated: 'bot_trigger_liquidated',
} as const;

/** Converts a typed price for the traded pair and validates it. */
const readPrice = (typed: string, { grid, symbol }: Pick<FuturesGridFormProps, 'grid' | 'symbol'>) => {
  const price = parseInputPriceToReal(typed, tradedDecimals(symbol), grid.mode);
  // A grid whose debt never exceeds its coins can't be liquidated.
  const isFullyCovered = isCoveredByCoins(grid);
  const problemKey = checkTriggerPriceInput({
    // An unreadable price is rejected like a price of 0.
    price: typed && (price ?? '0'),
    currentPrice: latestPrice(symbol),
    liquidationUp: isFullyCovered ? undefined : grid.estimate_liquidation_price_up,
    liquidationDown: isFullyCovered ? undefined : grid.estimate_liquidation_price_down,
  });
  return { price, problemId: problemKey && problems[problemKey] };
};

/** State of a form whose change applies immediately or at a trigger price. */
export const useTriggerPrice = ({
  order,
  grid,
  symbol,
  displayedPair,
}: Omit<FuturesGridFormProps, 'onDone'>) => {
  const st = useStr();
  const [tab, setTab] = useChoice('time', 0);
  /** The change applies at a trigger price. */
  const isWaiting = tab === 1;
  /** The entered price, as displayed. `price` is that of the traded pair, which is its inverse for coin-margined grids. */
  const [typed, onChange] = useState('');
  const { price, problemId } = readPrice(typed, { grid, symbol });
  // Compares displayed prices, unlike `readPrice`: hence `typed` instead of `price`.
  const conflictingStop = (isWaiting && checkInvestInTriggerTPSL(order, typed)) || undefined;
  return {
    isWaiting,
    /** Trigger price of the traded pair. Undefined if the change applies immediately. */
    condition: isWaiting ? price : undefined,
    isComplete: !isWaiting || (price !== undefined && problemId === undefined),
    /** The trigger price is missing or unreadable. `isComplete` is also false for an invalid one. */
    lacksPrice: isWaiting && price === undefined,
    /** Tabs to choose between now and at a price. */
    tabs: {
      titles: [st('bot_now'), st('bot_at_price')],
      index: tab,
      onSelected: setTab,
    },
    /** Stop that would end the bot before the trigger price is reached. */
    conflictingStop,
    /** Props of `TriggerPrice`. */
    field: {
      typed,
      onChange,
      problem: problemId && st(problemId),
      warning: conflictingStop && earlyStopWarning(conflictingStop),
      tradedPrice: price,
      order,
      grid,
      displayedPair,
    },
  };
};
