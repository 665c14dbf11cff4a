import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Cashflow } from './cashflows';

// Calculates what a futures position has earned and cost so far, from its cashflows.

const sumOf = (flows: readonly Cashflow[], coin: string): SafeDecimal =>
  flows
    .flatMap(({ coins }) => coins)
    .filter((flow) => flow.coin === coin)
    .reduce((sum, { amount }) => sum.plus(amount), new SafeDecimal(0));
const isProfit = ({ type }: Cashflow) => type === 'profit';

/** Total of all cashflows except profit, in one coin: fees, funding and liquidation. Negative if the user has paid. */
export const costOf = (flows: readonly Cashflow[], coin: string): SafeDecimal =>
  sumOf(
    flows.filter((flow) => !isProfit(flow)),
    coin,
  );

/** Realized results of a position so far, in its quote coin. */
export interface RealizedResult {
  /** Profit of closed parts, after the costs of their liquidation. */
  profit: SafeDecimal;
  /** Fees and funding of the whole position, without liquidation, which `profit` includes. Negative if the user has paid. */
  costs: SafeDecimal;
  /** The trading fees in `costs`, also negative. */
  fees: SafeDecimal;
  /**
   * Quantity of the closed parts, and the fees paid for closing them. Unlike the other costs here, these fees are positive.
   * Cashflows don't contain them: `useRealizedProfits` loads them separately. Undefined if the exchange doesn't return them.
   */
  closed?: { quantity: SafeDecimal; fees: SafeDecimal };
}

interface ResultQuery {
  coin: string;
  /** Realized profit, used if the cashflows contain none. */
  realized: string;
}

/** Calculates the realized result of a position from its cashflows, without `closed`. */
export const realizedResultOf = (
  flows: readonly Cashflow[],
  { coin, realized }: ResultQuery,
): RealizedResult => {
  const profits = flows.filter(isProfit);
  const sumOfType = (name: string) =>
    sumOf(
      flows.filter(({ type }) => type === name),
      coin,
    );
  // These only concern the part that was liquidated, so they reduce its profit. The other costs are those of the whole position.
  const liquidationCosts = sumOfType('liquidation');
  return {
    profit: (profits.length ? sumOf(profits, coin) : new SafeDecimal(realized)).plus(liquidationCosts),
    costs: costOf(flows, coin).minus(liquidationCosts),
    fees: sumOfType('fee'),
  };
};

/** Total profit of a position after fees and funding. */
export const totalProfitAfterCosts = (flows: readonly Cashflow[], result: ResultQuery): SafeDecimal => {
  const { profit, costs } = realizedResultOf(flows, result);
  return profit.plus(costs);
};
