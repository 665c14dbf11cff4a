import { liquidationOfOpening } from '@/futures/exits/openingPositionToExit';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { type FeeType, useFeeRate } from '@/futures/pair/feeRates';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

interface Options {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed. `latestPrice`, and the side and price passed to the returned function, are those of this pair. */
  displayedPair: ExchangeSymbol;
  leverage: number;
  investInfo: InvestInfo;
  /** Liquidation prices far above it are shown as "--". */
  latestPrice?: number;
}

/**
 * Returns a function that formats the liquidation price of a position opened at `price`. It returns "--" without a price, an
 * amount or a futures account, and while the leverage tiers are loading.
 */
export const useLiquidationOf = ({ symbol, displayedPair, leverage, investInfo, latestPrice }: Options) => {
  const tiers = useLeverageTiers(symbol.symbol, useHasFuturesAccount()).data;
  const rates = useFeeRate(symbol.symbol);
  const liquidationText = useLiquidationText(displayedPair);
  return (side: CustomOrderSide, price: Numeric = 0, feeType: FeeType = 'taker'): string => {
    const liquidationPrice =
      tiers &&
      liquidationOfOpening({
        symbol,
        side,
        leverage,
        investInfo,
        price,
        openingFee: rates[feeType],
        leverageConfigs: tiers.rows,
      });
    return liquidationPrice ? liquidationText({ price: liquidationPrice.toFixed(), latestPrice }) : '--';
  };
};
