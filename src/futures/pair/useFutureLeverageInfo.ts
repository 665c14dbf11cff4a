import { missingMarginAtLeverage } from '@/futures/account/missingMargin';
import { useFPBalanceInfo } from '@/futures/account/positionsList';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useLeverageConfigRow } from './leverageTiers';

interface Options {
  symbolInfo: { symbol: string; base: string; quote: string };
  /** Leverage selected in the form. */
  destLeverage: number;
}

/** Effects of another leverage on a pair's positions. `isActive` is false while the view is hidden, which pauses updates. */
export const useFutureLeverageInfo = ({ symbolInfo, destLeverage }: Options, isActive = true) => {
  const { symbol, base, quote } = symbolInfo;
  const { maxLeverage, realMaxLeverage, curLeverageRow } = useLeverageConfigRow(symbol, destLeverage);
  const { position: positions = [] } = useFPBalanceInfo(base, quote, isActive);
  const maxNotional = curLeverageRow?.maxNotional;
  return {
    /** Maximum leverage of the pair, a default while loading. */
    maxLeverage,
    /** The same, but undefined while loading. */
    realMaxLeverage,
    /** Maximum position value at this leverage. Undefined while loading. */
    maxNotional,
    /**
     * A single position exceeds the maximum, so the exchange would reject the leverage. In hedge mode, the exchange decides
     * whether the sum of both positions counts.
     */
    isTooLarge:
      maxNotional !== undefined &&
      positions.some(({ positionValue }) =>
        new SafeDecimal(orNaN(positionValue)).abs().greaterThan(maxNotional),
      ),
    /** Additional margin that isolated positions need at the selected leverage. */
    missingMargin: missingMarginAtLeverage(positions, destLeverage),
  };
};
