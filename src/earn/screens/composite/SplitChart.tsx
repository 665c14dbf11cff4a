/*
 * Turns a split into ring shares, sized by the numeric amounts and labelled with the formatted
 * ones.
 */
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import { ShareRing } from '@/earn/views/ShareRing';
import { useCoinFormatters } from './useCoinFormatters';

/** Chart of an amount's distribution over products. */
export const SplitChart = ({ split }: { split: readonly CompositeInvestEntry[] }) => {
  // The first entry's coin formats all amounts, so the entries need to share one coin.
  const { st, plainAmount } = useCoinFormatters(split[0]?.product.coin ?? '');
  return (
    <ShareRing
      shares={split.map(({ product, amount }) => ({
        name: product.product_name,
        value: Number(amount),
        text: plainAmount(amount),
      }))}
      middle={String(split.length)}
      caption={st('fsa_composite_parts', { count: split.length })}
    />
  );
};
