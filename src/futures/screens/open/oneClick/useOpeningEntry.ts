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
  const storedType = useFuturesOrderType({ isOneClickForm: true });
  const [entered, setEntry] = useFormDraft(['side', 'isPostOnly'], () => emptyEntry(modeOf(storedType)));
  const modes = modesBySource[source.type];
  const entry: OpeningEntry = modes.includes(entered.mode) ? entered : { ...entered, mode: 'Market' };
  const { side, mode, price, isPriceChosen } = entry;

  // Until the user enters a limit price, the form suggests the best one of the order book. For coin-margined pairs, this takes
  // another hook: the displayed pair has its own order book, so that of the traded pair is converted to displayed prices.
  const isLimit = mode === 'Limit';
  const isCoinMargined = displayedPair !== symbol;
  useBookPrices({
    symbol: displayedPair,
    side,
    field: isLimit && !isCoinMargined ? 'price' : undefined,
    onSuggest: (_, suggested) =>
      setEntry((last) => (last.isPriceChosen ? last : { ...last, price: suggested })),
  });
  const needsConvertedPrice = isLimit && isCoinMargined && price === '' && !isPriceChosen;
  const book = useLiveBook(symbol, needsConvertedPrice);
  const bestPrice = book && getBBOPrice(side, { direction: 'counterparty', level: 1 }, book);
  // Sets the state while rendering, so the form renders again at once. `needsConvertedPrice` is then false, which prevents an
  // endless loop.
  if (bestPrice)
    setEntry((last) => ({ ...last, price: toPadded(bestPrice, displayedDecimals(displayedPair)) }));

  return {
    modes,
    entry,
    change: (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part })),
  };
};
