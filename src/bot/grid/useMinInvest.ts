import { isGridRange } from '@/base/trade/gridLines';
import { formTermsOf } from '@/bot/create/formTerms';
import { useQuery } from '@/network/query/useQuery';
import { startPriceOf } from './gridForm';
import { checkMinInvest, type GridCheckForm } from './gridQueries';

/** Minimum investment in `earnCoin`, the invested coin. Empty while loading, for invalid forms, and if there is no minimum. */
export const useMinInvest = (form: GridCheckForm, feeRate: string, { enabled = true } = {}): string => {
  const { maxWithMinimum = 0 } = formTermsOf(form.botType).levelLimits ?? {};
  const isReady =
    isGridRange(form) &&
    Number(form.count) <= maxWithMinimum &&
    Number(startPriceOf(form)) > 0 &&
    feeRate !== '';
  const { data } = useQuery({
    ...checkMinInvest(form, feeRate),
    enabled: enabled && isReady && form.earnCoin !== '',
  });
  return data ?? '';
};
