import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

const { getCoinDisplay } = SymbolDataProvider;

/** Returns "ETH/BTC", or only "ETH" for prices in USD. */
export const pairName = ({ base, quote }: { base: string; quote: string }) =>
  // `getAppropriateQuote` only changes the quote of prices in USD.
  getAppropriateQuote(quote) === quote
    ? `${getCoinDisplay(base)}/${getCoinDisplay(quote)}`
    : getCoinDisplay(base);
