import { useNum } from '@/base/texts/numbers';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useLoanTexts } from './loanTexts';
import type { useLoanTerms } from './useLoanTerms';

/** Removes the margin of the pills, as the sheet has one already. */
export const pillsStyle = { marginHorizontal: -16 };

/** Selects the days until the loan has to be repaid, and the ratio between the loan and the value of its collateral. */
export const LoanTermChoices = ({ terms }: { terms: ReturnType<typeof useLoanTerms> }) => {
  const { products, product, selectId, modeRules, rule, selectMode } = terms;
  const { st } = useLoanTexts();
  const num = useNum();
  return (
    <>
      <ChoicePills
        choices={products.map(({ product_id, term_days }) => ({
          key: product_id,
          title: term_days > 0 ? st('common_time_days', { day: term_days }) : '--',
        }))}
        chosen={product?.product_id}
        onChoose={selectId}
        style={pillsStyle}
      />
      <ChoicePills
        choices={modeRules.map(({ mode = '', loan_ratio }) => ({
          key: mode,
          title: st('structured_lend_of_value', {
            share: num(loan_ratio ?? Number.NaN, { style: 'percent' }),
          }),
        }))}
        chosen={rule?.mode}
        onChoose={selectMode}
        style={pillsStyle}
      />
    </>
  );
};
