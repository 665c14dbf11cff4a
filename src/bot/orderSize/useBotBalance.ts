import { useAccountInfo } from '@/account/state/accountHooks';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';

/**
 * Balances that can pay for a bot of this pair: those of the spot account, except for demo money, which only exists in the futures
 * account. For guests, `isActive` must be false.
 */
export const useBotBalance = (isActive: boolean, base: string, quote: string) => {
  const isDemo = isVirtualSymbol(quote);
  const spotBalance = useAvailableBalance(isActive && !isDemo, base, quote);
  const hasFuturesAccount = useAccountInfo().isEnableManualAccount !== false;
  // Requests would fail without a futures account.
  const needsDemoBalance = isActive && isDemo && hasFuturesAccount;
  const demoBalance = useOneClickBalance(quote, needsDemoBalance);
  return isDemo
    ? {
        baseAvailable: 0,
        quoteAvailable: demoBalance ?? 0,
        isLoading: needsDemoBalance && demoBalance === undefined,
      }
    : spotBalance;
};
