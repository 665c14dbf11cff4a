import { navigate } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Opens the page of a pair. */
export const openPair = (symbol: ExchangeSymbol) => navigate('CoinMarket', { symbol, pair: symbol.symbol });
