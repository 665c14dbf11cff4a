import type { FuturesPosition } from '@/futures/account/customAsset';
import { useFPBalanceInfo } from '@/futures/account/positionsList';
import { updateFutureLeverageV2 } from '@/futures/account/symbolSettings';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useLeverageConfigRow } from './leverageTiers';

interface Options {
  symbolInfo: { symbol: string; base: string; quote: string };
  /** Leverage selected in the form. */
  destLeverage: number;
}

/** Additional margin that isolated positions need at a lower leverage. NaN if unknown. */
export const extraMarginForLeverage = (
  positions: readonly FuturesPosition[],
  leverage: number,
): SafeDecimal =>
  positions
    // Negated, to include positions with an unknown leverage (NaN).
    .filter((position) => position.isolated_mode !== 'CROSS' && !(Number(position.leverage) <= leverage))
    .reduce((sum, { positionValue, isolatedMargin }) => {
      const requiredMargin = new SafeDecimal(orNaN(positionValue)).abs().div(leverage);
      return sum.plus(SafeDecimal.max(0, requiredMargin.minus(orNaN(isolatedMargin))));
    }, new SafeDecimal(0));

/** Effects of another leverage on a pair's positions, and a function to apply it. */
export const useFutureLeverageInfo = ({ symbolInfo, destLeverage }: Options, isActive = true) => {
  const { symbol, base, quote } = symbolInfo;
  const { maxLeverage, realMaxLeverage, curLeverageRow } = useLeverageConfigRow(symbol, destLeverage);
  const { position: positions = [], positionValue } = useFPBalanceInfo(base, quote, isActive);
  const maxNotional = curLeverageRow?.maxNotional;
  return {
    /** Maximum leverage of the pair, a default while loading. */
    maxLeverage,
    /** The same, but undefined while loading. */
    realMaxLeverage,
    /** Maximum position value at this leverage. Undefined while loading. */
    maxNotional,
    /** The current position exceeds the maximum, so the exchange would reject the leverage. */
    isTooLarge: maxNotional !== undefined && new SafeDecimal(positionValue).greaterThan(maxNotional),
    /** Additional margin that isolated positions need at the selected leverage. */
    extraMargin: extraMarginForLeverage(positions, destLeverage),
    changeLeverage: (leverage: number) => updateFutureLeverageV2({ symbol, leverage }),
  };
};
