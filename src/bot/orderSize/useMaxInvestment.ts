import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Investment at which the position reaches its maximum value. `positionPerUnit` is its value per unit of the investment. */
export const maxInvestmentFor = (maxNotional: Numeric, positionPerUnit: Numeric, precision: number): string =>
  new SafeDecimal(maxNotional)
    .div(positionPerUnit)
    .toDecimalPlaces(precision, SafeDecimal.ROUND_FLOOR)
    .toFixed();

interface Position {
  /** Name of the perpetual. Undefined for bots without one. */
  symbol: string | undefined;
  leverage: number;
  /** Value of the position per unit of the investment: the leverage, if the whole investment is margin. */
  positionPerUnit: Numeric;
  /** Decimals of the investment. */
  precision: number;
}

/** Maximum investment. A higher leverage lowers the maximum position. Undefined while loading, and without a perpetual. */
export const useMaxInvestment = ({
  symbol,
  leverage,
  positionPerUnit,
  precision,
}: Position): string | undefined => {
  const { curLeverageRow: tier } = useLeverageConfigRow(symbol ?? '', leverage);
  return tier && maxInvestmentFor(tier.maxNotional, positionPerUnit, precision);
};
