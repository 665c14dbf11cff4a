import type { PlainMessageId } from '@/base/texts/translate';
import { holdingName } from '@/bot/kinds/holdingNames';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type DisplayRow, isCoinDisplayRow } from '@/wallet/balances/displayRows';
import type { BalanceSection } from '@/wallet/balances/sections';
import { useEarnHoldings } from './useEarnHoldings';

const isLoan = ({ name }: { name: PlainMessageId }) => name === 'wallet_collateral_less_debt';

/** Value by kind of product in USD, highest first, with loan collateral last. A value is undefined if a price is missing. */
const valuesByKind = (rows: readonly DisplayRow[]) => {
  const kinds = new Map<PlainMessageId, SafeDecimal | undefined>();
  for (const row of rows) {
    if (isCoinDisplayRow(row)) continue;
    const name = holdingName(row.hm_order_type);
    const valueSoFar = kinds.has(name) ? kinds.get(name) : new SafeDecimal(0);
    kinds.set(name, row.totalValue === undefined ? undefined : valueSoFar?.plus(row.totalValue));
  }
  return [...kinds]
    .map(([name, value]) => ({ name, value }))
    .toSorted((a, b) => Number(isLoan(a)) - Number(isLoan(b)) || Number(b.value ?? 0) - Number(a.value ?? 0));
};

/** Sum of the groups' totals in USDT, which is displayed like US dollars. Undefined if the total of a group is unknown. */
const totalOfGroups = (sections: readonly BalanceSection[]) => {
  const total = SafeDecimal.sum(0, ...sections.map(({ total_in_usdt }) => orNaN(total_in_usdt)));
  return total.isNaN() ? undefined : total;
};

/** Whether the server has returned only the total of a group, without its products. */
const lacksRows = ({ data, total_in_usdt }: BalanceSection) =>
  data.length === 0 && Number(total_in_usdt) !== 0;

/** Value of the user's earn products in USD, in total and by kind. The kinds are undefined until all rows are loaded. */
export const useEarnValue = () => {
  const holdings = useEarnHoldings();
  const kinds = holdings?.rows && valuesByKind(holdings.rows);
  const totalValue = () => {
    if (!holdings?.sections) return undefined;
    // The sum of the rows would be too low.
    if (!kinds || holdings.sections.some(lacksRows)) return totalOfGroups(holdings.sections);
    const sumOfRows = SafeDecimal.sum(0, ...kinds.map(({ value }) => orNaN(value)));
    return sumOfRows.isNaN() ? totalOfGroups(holdings.sections) : sumOfRows;
  };
  return {
    total: totalValue(),
    kinds,
    isLoading: holdings?.isLoading ?? true,
    /** Retries loading the rows. Undefined unless that failed. */
    retryLoading: holdings?.retryLoading,
  };
};
