/*
 * Titles a product by its coin's display name, and sets no optional part of the face.
 */
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ProductFace } from './ProductFace';

export const flexibleFace: ProductFace = {
  title: ({ coin }, st) => st('fm_arbitrage_detail_title', { base: SymbolDataProvider.getCoinDisplay(coin) }),
};
