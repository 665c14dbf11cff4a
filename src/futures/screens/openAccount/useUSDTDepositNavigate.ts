import { StackActions } from '@react-navigation/native';
import { useRef } from 'react';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '@/wallet/coins/chainCoins';

/** One page for a burst of taps. */
const pause = 3000;

/** The way to deposit USDT. While enabled, it brings the coins ahead of time, so that the page stands at once. */
export const useUSDTDepositNavigate = (enabled = false) => {
  const { isLoading } = useQuery({ ...chainCoins, enabled });
  const lastTap = useRef(-pause);
  const navigateToDeposit = (replace = false) => {
    const now = performance.now();
    if (now - lastTap.current < pause) return;
    lastTap.current = now;
    const params = { currentCoinName: 'USDT' };
    if (replace) navigationContainerRef.dispatch(StackActions.replace('DepositInfoDisplayPage', params));
    else navigate('DepositInfoDisplayPage', params);
  };
  return { navigateToDeposit, loading: isLoading };
};
