import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { allLeverageTiers } from './allLeverageTiers';

/** The highest leverage of each perpetual in words, by its key; nothing until it is known. Guests can't ask for it. */
export const useMaxLeverages = (isWanted = true) => {
  const mayAsk = useIsLogin() && isWanted;
  const { data } = useQuery({ ...allLeverageTiers, enabled: mayAsk });
  // Without any tier it is 0, and not known.
  return (symbol: string) => {
    const most = mayAsk && data?.[symbol]?.maxLeverage;
    return most ? `${most}x` : undefined;
  };
};
