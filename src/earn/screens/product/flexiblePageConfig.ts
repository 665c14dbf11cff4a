import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ProductPageConfig } from './ProductPageConfig';

export const flexiblePageConfig: ProductPageConfig = {
  title: ({ coin }, st) => st('fm_arbitrage_detail_title', { base: SymbolDataProvider.getCoinDisplay(coin) }),
};
