import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ProductPageConfig } from './ProductPageConfig';

/** Flexible savings: only a title, as the product page is made for them by default. */
export const flexiblePageConfig: ProductPageConfig = {
  title: ({ coin }, st) => st('fm_arbitrage_detail_title', { base: SymbolDataProvider.getCoinDisplay(coin) }),
};
