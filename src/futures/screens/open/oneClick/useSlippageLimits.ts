import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { fallbackSlippage } from '@/market/depth/slippage';
import type { CustomOrderSide } from '@/order/terms';
import type { OpeningEntry } from './openingEntry';

interface Options {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed, with its prices. */
  displayedPair: ExchangeSymbol;
  entry: Pick<OpeningEntry, 'mode' | 'slippage'>;
}

/** Maximum slippage of a new one-click position, for both sides of the displayed pair. */
export const useSlippageLimits = ({ symbol, displayedPair, entry }: Options) => {
  // Only the order type "OneClick" has a slippage limit.
  const hasLimit = entry.mode === 'OneClick';
  const recommendedBuy = useRecommendedSlippage(symbol, 'BUY', hasLimit);
  const recommendedSell = useRecommendedSlippage(symbol, 'SELL', hasLimit);
  // Coin-margined pairs are displayed inverted: buying the displayed pair sells the traded one.
  const recommended =
    displayedPair === symbol
      ? { BUY: recommendedBuy, SELL: recommendedSell }
      : { BUY: recommendedSell, SELL: recommendedBuy };
  return {
    recommended,
    /** The limit that the user has entered, or else the recommended one. */
    slippageOf: (side: CustomOrderSide) => entry.slippage[side] ?? recommended[side] ?? fallbackSlippage,
  };
};
