import { createLiveValue } from '@/base/store/liveValue';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { priceSteps } from './priceSteps';

const chosenSteps = createLiveValue<ReadonlyMap<string, number>>(new Map());
const useChosenSteps = chosenSteps.use;

interface Asked {
  /** The pair whose prices are shown. */
  symbol: Pick<ExchangeSymbol, 'symbol' | 'precision'>;
  /** The pair that is traded: a coin-margined one is shown as another. */
  traded: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
  isActive: boolean;
}

/** The price step of a pair's order books, and what else it could be. All books of the pair follow a choice. */
export const useTickSize = ({ symbol, traded, isActive }: Asked) => {
  const { base, quote, options } = traded;
  const latest = useTicker({ base, quote, isActive, onlyOnce: true })?.latest ?? 0;
  const isInverted = options?.futuresMode === GridFuturesMode.coin_m && latest > 0;
  const choices = priceSteps(symbol.precision, isInverted ? 1 / latest : latest);
  const chosen = useChosenSteps().get(symbol.symbol);
  return {
    choices,
    tickSize: chosen !== undefined && choices.includes(chosen) ? chosen : (choices[0] ?? 1),
    setTickSize: (step: number) => chosenSteps.set(new Map(chosenSteps.get()).set(symbol.symbol, step)),
  };
};
