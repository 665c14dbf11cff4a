import { getSymbolMode } from '@/futures/account/symbolModes';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

/** Whether a pair uses the one-click form: by the user's choice, and always for coin-margined pairs. */
export const useIsOneClick = (symbol: ExchangeSymbol): boolean => {
  const serverMode = useFuturesSymbolTradeInfo(symbol.symbol, useHasFuturesAccount())?.marginType;
  // `COMPLETELY_ISOLATED` is the one-click mode. Uses the stored choice until the server responds, so that the form doesn't
  // change while loading.
  return (
    SymbolUtils.isFuturesCMSymbol(symbol) ||
    (serverMode ?? getSymbolMode(symbol.symbol)) === 'COMPLETELY_ISOLATED'
  );
};
