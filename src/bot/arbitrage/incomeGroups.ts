import type { FSAIncome } from './incomes';

/** Types of incomes that belong to a reduction or closing, by the type of its main entry. */
const settlements: Partial<Record<string, readonly string[]>> = {
  reduce_position: ['reduce_position', 'reduce_position_fee'],
  // The trading fee of a closing is called `reduce_position_fee`, too.
  close_position: ['close_position', 'reduce_position_fee', 'deduct_strategy_fee', 'deduct_insurance_fee'],
};

/** Incomes of one change, which are shown together. */
export interface FSAIncomeGroup {
  /** Type of the reduction or closing, such as `reduce_position`. Undefined for all other incomes. */
  settlement?: string;
  incomes: readonly FSAIncome[];
}

/** Trading fees can be paid in two coins, one per market. */
const isTradingFee = ({ income_type }: FSAIncome) =>
  income_type === 'add_position_fee' || income_type === 'reduce_position_fee';

/** Identifies the group of an income that doesn't belong to a reduction or closing. */
const keyOutsideSettlement = (income: FSAIncome): string => {
  const isGroupedFee = income.external_id !== '' && isTradingFee(income);
  return isGroupedFee ? `${income.external_id}/${income.income_type}` : `/${income.incomeId}`;
};

/** Groups the incomes of a reduction or closing, and the trading fees of one change. Each other income is a group of its own. */
export const groupIncomes = (incomes: readonly FSAIncome[]): FSAIncomeGroup[] => {
  /** Type of the main entry, such as `reduce_position`, by the `external_id` of the change. */
  const settlementTypes = new Map<string, string>();
  for (const { external_id, income_type } of incomes)
    if (external_id && settlements[income_type]) settlementTypes.set(external_id, income_type);
  const groups = new Map<string, FSAIncomeGroup>();
  for (const income of incomes) {
    const settlement = settlementTypes.get(income.external_id);
    const isPartOfSettlement =
      settlement !== undefined && settlements[settlement]?.includes(income.income_type);
    const key = isPartOfSettlement ? income.external_id : keyOutsideSettlement(income);
    const previous = groups.get(key)?.incomes ?? [];
    // The change itself comes before its fees.
    const merged = income.income_type === settlement ? [income, ...previous] : [...previous, income];
    groups.set(key, { settlement: isPartOfSettlement ? settlement : undefined, incomes: merged });
  }
  return [...groups.values()];
};
