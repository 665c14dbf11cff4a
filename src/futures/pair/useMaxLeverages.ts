import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { allLeverageTiers } from './allLeverageTiers';

/** Returns a function that formats a perpetual's maximum leverage, such as "100x". Undefined if unknown, and for guests. */
export const useMaxLeverages = (isActive = true) => {
  const canQuery = useIsLogin() && isActive;
  const { data } = useQuery({ ...allLeverageTiers, enabled: canQuery });
  // Pairs without tiers have a maximum of 0, which means unknown.
  return (symbol: string) => {
    const maxLeverage = canQuery && data?.[symbol]?.maxLeverage;
    return maxLeverage ? `${maxLeverage}x` : undefined;
  };
};
