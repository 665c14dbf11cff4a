import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useMemeSelectedSymbol } from '@/market/meme/useMemeTradeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

const { isUSStocksTokenSpot, isUSStocksTokenLegacy } = USStocksTokenUtils;

/** Returns a function that opens the form for an on-chain grid bot: for the given pair, the last selected meme coin or a stock. */
export const useGotoOnChainGrid = () => {
  const userId = useAccountInfoUserId();
  const { value: stored, setValue: store } = useMemeSelectedSymbol({ isActive: usePageActive() });
  return ({ symbolInfo: requested }: { symbolInfo?: ExchangeSymbol } = {}) => {
    if (!userId) {
      GotoSignInOrSignUpPage();
      return;
    }
    const { memeSymbolData, spotSymbolData } = SymbolDataProvider.data$.getValue();
    const symbolInfo =
      requested ??
      memeSymbolData.symbols.find(({ symbol }) => symbol === stored) ??
      spotSymbolData.symbols.find(isUSStocksTokenSpot) ??
      // Older stock tokens belong to the meme coin market.
      memeSymbolData.symbols.find(isUSStocksTokenLegacy);
    if (!symbolInfo) return;
    // The quick-trade page opens with the same pair next time.
    if (symbolInfo.symbol !== stored) store(symbolInfo.symbol);
    navigate('CreateBotDetails', {
      botType: ExchangeOrderType.gridV5,
      // With `isSnarlow`, the form offers on-chain coins if the user chooses another pair.
      botParams: { meme: { symbolInfo }, isSnarlow: true, subBotType: 'ON_CHAIN_GRID' },
    });
  };
};
