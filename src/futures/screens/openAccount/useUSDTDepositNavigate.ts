import { StackActions } from '@react-navigation/native';
import { useRef } from 'react';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { useQuery } from '@/network/query/useQuery';
import { chainCoins } from '@/wallet/coins/chainCoins';

/** Milliseconds in which further taps are ignored. */
const pause = 3000;

/** Opens the deposit page for USDT. If enabled, preloads the coins, so that the page opens without delay. */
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
