import { useState } from 'react';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { useDualAutoSupportsCoins as useSupportedPairs } from '@/earn/dual/products/supportedCoins';
import { useFinancialSymbolState as useLastPair } from '@/earn/dual/strategies/chosenPair';
import { parseToACCreateParams as draftFromBot } from '@/earn/dual/strategies/copyBot';
import { canInvestOnce } from '@/earn/dual/strategies/createOrder';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { idOf, type Pair } from './PairChoice';
import type { StrategyStart } from './routes';
import { startingInputs } from './startingInputs';
import { type Form, formOf, supportedPairFor } from './strategyForm';
import { useValueAtChange } from './useOffer';

/** State of the form for a new bot: what the user has chosen, completed by the settings of a copied bot or by suggestions. */
export const useStrategyForm = (start: StrategyStart) => {
  // The pair that the user selected last. `isBB: true` would return ETH/BTC, the only pair whose price isn't in dollars.
  const [lastPair, savePair] = useLastPair({ isBB: false });
  const [form, setForm] = useState(() => formOf(start, lastPair));
  const { kind, side, from: copiedBot, enteredInputs } = form;
  const { data: supportedPairs } = useSupportedPairs();
  const pair = copiedBot ? form.pair : (supportedPairFor(form.pair, supportedPairs) ?? lastPair);
  const latestPrice = useDualIndexPrice(pair.base, pair.quote)?.index;
  // Suggested inputs don't follow the market: they are calculated once for each pair.
  const initialPrice = useValueAtChange(idOf(pair), latestPrice);
  const copiedSettings = copiedBot && draftFromBot(copiedBot, initialPrice);

  // The user can turn off reinvesting on the next page, for some strategies only.
  const [chosenReinvests, setReinvests] = useState<boolean>();
  const applicableChoice = canInvestOnce(kind) ? chosenReinvests : undefined;

  /** Changes the strategy or pair. Resets the inputs, as they make no sense for another kind of bot or coin. */
  const changeForm = (changes: Partial<Form>) =>
    setForm((previous) => ({ ...previous, from: undefined, enteredInputs: undefined, ...changes }));

  return {
    kind,
    side,
    pair,
    latestPrice,
    /** The bot that has filled the form, to be created again or copied from another user. */
    copiedBot,
    copiedSettings,
    /** Undefined until the user changes an input. */
    enteredInputs,
    inputs: enteredInputs ?? copiedSettings?.inputs ?? startingInputs(kind, side, initialPrice),
    /** Whether the bot reinvests its payouts. */
    reinvests: applicableChoice ?? copiedSettings?.reinvests ?? true,
    changeForm,
    choosePair: (newPair: Pair) => {
      savePair(newPair);
      changeForm({ pair: newPair });
    },
    updateInputs: (newInputs: Inputs) => setForm((previous) => ({ ...previous, enteredInputs: newInputs })),
    setReinvests,
  };
};
