import { navigate } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Opens the page of a pair. `pair` is the key in its address, from which a reload restores the page. */
export const openPair = (symbol: ExchangeSymbol) => navigate('CoinMarket', { symbol, pair: symbol.symbol });
