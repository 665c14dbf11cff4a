import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The investment whose position reaches the largest value that may be held. */
export const mostInvestment = (maxNotional: Numeric, positionPerUnit: Numeric, precision: number): string =>
  new SafeDecimal(maxNotional)
    .div(positionPerUnit)
    .toDecimalPlaces(precision, SafeDecimal.ROUND_FLOOR)
    .toFixed();

interface Position {
  /** The perpetual; empty for bots that hold none. */
  symbol: string;
  leverage: number;
  /** The value of the position that each unit of the investment opens. */
  perUnit: Numeric;
  precision: number;
}

/** The most that a bot takes: the more leverage, the smaller a position may be. Nothing while that isn't known. */
export const useMaxInvestment = ({ symbol, leverage, perUnit, precision }: Position): string | undefined => {
  const { curLeverageRow: tier } = useLeverageConfigRow(symbol, leverage);
  return tier && mostInvestment(tier.maxNotional, perUnit, precision);
};
