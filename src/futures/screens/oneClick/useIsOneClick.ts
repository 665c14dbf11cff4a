import { getSymbolMode } from '@/futures/account/symbolModes';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { useMayTrade } from '@/futures/screens/components/useMayTrade';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

/** Whether a pair is traded with the simple form: as the user has chosen, and always where a coin is the margin. */
export const useIsOneClick = (symbol: ExchangeSymbol): boolean => {
  const told = useFuturesSymbolTradeInfo(symbol.symbol, useMayTrade())?.marginType;
  // The phone keeps that choice: the form need not change under the user once the server has answered.
  return (
    SymbolUtils.isFuturesCMSymbol(symbol) || (told ?? getSymbolMode(symbol.symbol)) === 'COMPLETELY_ISOLATED'
  );
};
