import { isGridRange } from '@/base/trade/gridLines';
import { formTermsOf } from '@/bot/create/formTerms';
import { useQuery } from '@/network/query/useQuery';
import { openingPrice } from './gridForm';
import { type Asking, checkMinInvest } from './questions';

/** Empty until the form describes a grid, its price and fee are known, and the server has answered. */
export const useMinInvest = (form: Asking, feeRate: string, { enabled = true } = {}): string => {
  const { most = 0 } = formTermsOf(form.botType).lines ?? {};
  const isReady =
    isGridRange(form) && Number(form.count) <= most && Number(openingPrice(form)) > 0 && feeRate !== '';
  const { data } = useQuery({
    ...checkMinInvest(form, feeRate),
    enabled: enabled && isReady && form.earnCoin !== '',
  });
  return data ?? '';
};
