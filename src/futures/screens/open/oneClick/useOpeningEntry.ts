import { useFormDraft } from '@/component/form/FormScope';
import { type InvestmentSource } from '@/futures/open/investmentSource';
import { useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { useBookPrices } from '@/futures/screens/bestPrice/useBookPrices';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { toPadded } from '@/network/number/formatNumber';
import { useFuturesOrderType } from '@/order/choices/appPreferences';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { modeOf, modesBySource } from './orderModes';

/** Side, mode and price in the one-click form. */
export const useOpeningEntry = (
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
  source: InvestmentSource,
) => {
  // `true`: this form supports one-click orders.
  const storedType = useFuturesOrderType(true);
  const [entered, setEntry] = useFormDraft(['side', 'isPostOnly'], () => emptyEntry(modeOf(storedType)));
  const modes = modesBySource[source.type];
  const entry: OpeningEntry = modes.includes(entered.mode) ? entered : { ...entered, mode: 'Market' };
  const { side, mode, price, isPriceChosen } = entry;
  useBookPrices({
    symbol: displayedPair,
    side,
    // Coin-margined pairs are displayed as another pair with its own order book. Their price is suggested below.
    field: mode === 'Limit' && displayedPair === symbol ? 'price' : undefined,
    onSuggest: (_, suggested) =>
      setEntry((last) => (last.isPriceChosen ? last : { ...last, price: suggested })),
  });
  const needsSuggestion = mode === 'Limit' && displayedPair !== symbol && price === '' && !isPriceChosen;
  const book = useLiveBook(symbol, needsSuggestion);
  const bestPrice = book && getBBOPrice(side, { direction: 'counterparty', level: 1 }, book);
  // Sets the state while rendering, so the form renders again at once. `needsSuggestion` is then false, which prevents an endless
  // loop.
  if (bestPrice)
    setEntry((last) => ({ ...last, price: toPadded(bestPrice, displayedDecimals(displayedPair)) }));
  return {
    modes,
    entry,
    change: (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part })),
  };
};
