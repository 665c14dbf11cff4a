import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { allLeverageTiers } from './allLeverageTiers';

/** The highest leverage of each perpetual, by its key. Guests can't ask for it. */
export const useMaxLeverages = (isWanted = true) => {
  const mayAsk = useIsLogin() && isWanted;
  const { data } = useQuery({ ...allLeverageTiers, enabled: mayAsk });
  // Without any tier it is 0, and not known.
  return (symbol: string) => (mayAsk && data?.[symbol]?.maxLeverage) || undefined;
};
