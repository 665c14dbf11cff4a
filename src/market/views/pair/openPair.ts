import { navigate } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Opens a pair's page. Its address names the pair from the start. */
export const openPair = (symbol: ExchangeSymbol) => navigate('CoinMarket', { symbol, pair: symbol.symbol });
