import type { FSAIncome } from './incomes';

// An arbitrage bot lists its "incomes": funding payments, transfers and fees. Reducing or closing its position creates several of
// them at once, one for the sold coins and others for fees. The list shows these as one group.

/** Types of the incomes that a reduction or closing creates, by the type of the one for the sold coins. */
const settlements: Partial<Record<string, readonly string[]>> = {
  reduce_position: ['reduce_position', 'reduce_position_fee'],
  // The trading fee of a closing is called `reduce_position_fee`, too.
  close_position: ['close_position', 'reduce_position_fee', 'deduct_strategy_fee', 'deduct_insurance_fee'],
};

/** Incomes that are shown together. */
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
  if (isGroupedFee) return `${income.external_id}/${income.income_type}`;
  // A group of its own. The slash avoids confusion with an `external_id`.
  return `/${income.incomeId}`;
};

/**
 * Groups the incomes of each reduction or closing, and trading fees that were paid for the same change of the position. Each other
 * income is a group of its own.
 */
export const groupIncomes = (incomes: readonly FSAIncome[]): FSAIncomeGroup[] => {
  /** `reduce_position` or `close_position`, by the `external_id` that all incomes of the same change share. */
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
    // The sold coins come before the fees.
    const merged = income.income_type === settlement ? [income, ...previous] : [...previous, income];
    groups.set(key, { settlement: isPartOfSettlement ? settlement : undefined, incomes: merged });
  }
  return [...groups.values()];
};
