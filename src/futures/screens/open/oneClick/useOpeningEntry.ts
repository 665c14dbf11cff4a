import { useFormDraft } from '@/component/form/FormScope';
import { type InvestmentSource } from '@/futures/open/investmentSource';
import { useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { useBookPrices } from '@/futures/screens/bestPrice/useBookPrices';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { toPadded } from '@/network/number/formatNumber';
import { useFuturesOrderType } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { modeOf, modesBySource } from './orderModes';

/** These choices stay for the next form. All others start anew. */
const lastingChoices = ['side', 'isPostOnly'] as const;

/** Best price of the traded pair's order book, converted to the displayed pair. Undefined while loading, and if not active. */
const useConvertedBookPrice = (
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
  { side, isActive }: { side: CustomOrderSide; isActive: boolean },
): string | undefined => {
  const book = useLiveBook(symbol, isActive);
  const bestPrice = book && getBBOPrice(side, { direction: 'counterparty', level: 1 }, book);
  return bestPrice ? toPadded(bestPrice, displayedDecimals(displayedPair)) : undefined;
};

/** Side, mode and price in the one-click form. */
export const useOpeningEntry = (
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
  source: InvestmentSource,
) => {
  const storedType = useFuturesOrderType({ isOneClickForm: true });
  const [entered, setEntry] = useFormDraft(lastingChoices, () => emptyEntry(modeOf(storedType)));
  const modes = modesBySource[source.type];
  const entry: OpeningEntry = modes.includes(entered.mode) ? entered : { ...entered, mode: 'Market' };
  const { side, mode, price, isPriceChosen } = entry;

  // Until the user enters a limit price, the form suggests the best one of the order book. Coin-margined pairs are displayed as
  // another pair, such as BTC.PERP/USDT for USDT.PERP/BTC, but their orders trade in their own book, whose prices are converted.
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
  const convertedPrice = useConvertedBookPrice(symbol, displayedPair, {
    side,
    isActive: needsConvertedPrice,
  });
  // Sets the state while rendering. This happens only once, as the price is no longer empty then.
  if (needsConvertedPrice && convertedPrice) setEntry((last) => ({ ...last, price: convertedPrice }));

  return {
    modes,
    entry,
    /** Changes the form. Errors, which are hidden after an order was sent, can appear again. */
    change: (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part })),
  };
};
