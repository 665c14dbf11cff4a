import { useNum } from '@/base/texts/numbers';
import { toLiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import { estimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { liquidationIn, liquidationLimits } from '@/bot/futuresGrid/liquidationText';
import { useGridV4FuturesTradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { useFeeRate } from '@/bot/grid/feeRate';
import { GridTradingCalcProfitPerGrid, profitPerGridText } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { roundedMinimum } from '@/bot/orderSize/serverMinInvestment';
import { useApproximatePrice } from '@/bot/screens/create/components/useApproximatePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import type { Numeric } from '@/network/number/SafeDecimal';
import { trendOf } from './futuresDraft';
import { futuresGridFields, type FuturesGridSettings, isHedging, modeOf } from './futuresGridRequest';

type Fields = ReturnType<typeof futuresGridFields>;

const profitOf = ({ top, bottom, row, grid_type }: Fields, fee: Numeric) =>
  profitPerGridText(GridTradingCalcProfitPerGrid({ top, bottom, count: row, gridType: grid_type }, fee));

/**
 * Limits, estimated profit and liquidation prices of a futures grid that the user is about to create. `displayedPair` differs from
 * the traded `symbol` if that is coin-margined: "BTC/USDT" for "USDT.PERP/BTC". Its prices are inverted.
 */
export const useGridEstimates = (
  grid: FuturesGridSettings,
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
) => {
  const num = useNum();
  const price = useApproximatePrice(symbol);
  const fee = useFeeRate(symbol);
  const fields = futuresGridFields(grid, symbol, price);
  // `row` is the number of price levels.
  const { top, bottom, row } = fields;
  const hasRange = isPositive(top) && isPositive(bottom) && row > 1;
  const request = { ...fields, is_hedging: isHedging(grid) };
  // The limits don't depend on the investment. Leaving it out avoids requests while the user types.
  const { data: limits } = useGridV4FuturesTradeInfo(
    hasRange ? { ...request, quote_investment: '', extra_margin: false, extra_margin_amount: '' } : undefined,
  );
  const { data: estimates, isLoading } = useGridV4FuturesTradeInfo(
    hasRange && isPositive(grid.invest) ? request : undefined,
    // Unlike the limits, the estimates must match the current price.
    { followsPrice: true },
  );

  /** Prices of the displayed pair, above ("up") and below the current one. */
  const liquidationPrices =
    estimates &&
    toLiquidationPrices(
      parseLiquidationDisplayForMode({
        mode: modeOf(symbol),
        liquidationUp: estimates.estimate_liquidation_price_up,
        liquidationDown: estimates.estimate_liquidation_price_down,
        precision: displayedPair.precision,
      }),
    );

  return {
    fee,
    /** Profit per grid after fees. Empty while the fee rate is loading. */
    profit: fee && profitOf(fields, fee),
    /** Empty while loading. */
    minInvestment: limits?.min_investment
      ? roundedMinimum(limits.min_investment, investmentDecimals(symbol))
      : '',
    maxInvestment: limits?.max_investment ?? '',
    /** Formatted liquidation prices. Hedged grids have the text for "never". */
    liquidation:
      liquidationPrices &&
      liquidationLimits(trendOf(grid.tab), (direction) =>
        liquidationIn(displayedPair, isHedging(grid) ? 'never' : liquidationPrices[direction], num),
      ),
    /** Unformatted liquidation prices. Undefined for hedged grids, which can't be liquidated. */
    liquidationPrices: isHedging(grid) ? undefined : liquidationPrices,
    /** The server's estimate. Undefined while unknown, like the values that follow from it. */
    info: estimates,
    /** How the investment is used. Undefined while unknown. */
    split: estimates && estimatedSplit(estimates),
    /** Whether the estimates are loading. The limits load separately. */
    isLoading,
  };
};
