import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

const { getCoinDisplay } = SymbolDataProvider;

/** "ETH/BTC"; what is priced in dollars is named by its coin alone. */
export const pairName = ({ base, quote }: { base: string; quote: string }) =>
  getAppropriateQuote(quote) === quote
    ? `${getCoinDisplay(base)}/${getCoinDisplay(quote)}`
    : getCoinDisplay(base);
