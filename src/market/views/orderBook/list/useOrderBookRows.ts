import { useMemo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { createLiveValue } from '@/base/store/liveValue';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { useTicker } from '@/market/ticker/useTicker';
import { compactDecimals } from './compactDecimals';
import { orderBookRows } from './orderBookRows';
import { decimalsOfStep, priceSteps } from './priceSteps';
import { usePairBook } from './usePairBook';

/** Price steps that the user has selected, by displayed pair. */
const selectedSteps = createLiveValue<ReadonlyMap<string, number>>(new Map());
const useSelectedSteps = selectedSteps.use;

interface Options {
  /** The pair whose name and decimals are displayed. */
  symbol: Pick<ExchangeSymbol, 'symbol' | 'precision' | 'isPrecisionUnknown'>;
  /** The traded pair. Differs from `symbol` for coin-margined pairs. */
  tradedPair: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
  isActive: boolean;
}

/** Price step of a pair's order books, and the available ones. A selection applies to all order books of the pair. */
export const useTickSize = ({ symbol, tradedPair, isActive }: Options) => {
  const { base, quote, options } = tradedPair;
  // One price is enough, as the available steps only depend on its magnitude.
  const latest = useTicker({ base, quote, isActive, onlyOnce: true })?.latest ?? 0;
  // Prices of coin-margined pairs are displayed inverted.
  const isInverted = options?.futuresMode === GridFuturesMode.coin_m && latest > 0;
  const price = isInverted ? 1 / latest : latest;
  const decimals = displayedDecimals(symbol);
  const choices = useMemo(() => priceSteps(decimals, price), [decimals, price]);
  const selectedStep = useSelectedSteps().get(symbol.symbol);
  return {
    choices,
    tickSize: selectedStep !== undefined && choices.includes(selectedStep) ? selectedStep : (choices[0] ?? 1),
    setTickSize: (step: number) => selectedSteps.set(new Map(selectedSteps.get()).set(symbol.symbol, step)),
  };
};

/** Displayed rows of a pair's order book, with the settings for formatting them. */
export const useOrderBookRows = (symbol: ExchangeSymbol, rowCount: number) => {
  const isActive = usePageActive();
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const steps = useTickSize({ symbol: displayedPair, tradedPair: symbol, isActive });
  const book = usePairBook({ symbol, limit: rowCount, tickSize: steps.tickSize, isActive });
  return {
    displayedPair,
    steps,
    book,
    rows: book && orderBookRows(book),
    pricePrecision: decimalsOfStep(steps.tickSize),
    quantityPrecision: compactDecimals(displayedPair),
  };
};
