import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { SymbolTag } from '@/market/views/pair/SymbolTag';
import { useQuery } from '@/network/query/useQuery';
import { allLeverageTiers } from '../pair/allLeverageTiers';

/** The highest leverage of a perpetual. Only those with a futures account may ask for it. */
export const LeveragePill = ({ symbol }: { symbol: string }) => {
  const mayAsk = useSlice(accountInfo).isEnableManualAccount === true;
  const { data } = useQuery({ ...allLeverageTiers, enabled: mayAsk });
  const highest = data?.[symbol]?.maxLeverage;
  return mayAsk && highest !== undefined && <SymbolTag text={`${highest}x`} />;
};
