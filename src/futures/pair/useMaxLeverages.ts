import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { useQuery } from '@/network/query/useQuery';
import { allLeverageTiers } from './allLeverageTiers';

/** The highest leverage of each perpetual, by its key. Only those with a futures account may ask for it. */
export const useMaxLeverages = (isWanted = true) => {
  const mayAsk = useSlice(accountInfo).isEnableManualAccount === true;
  const { data } = useQuery({ ...allLeverageTiers, enabled: mayAsk && isWanted });
  // Without any tier it is 0, and not known.
  return (symbol: string) => (mayAsk && isWanted && data?.[symbol]?.maxLeverage) || undefined;
};
