import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { liquidationOfOpening } from '@/futures/exits/useHolding';
import { useFeeRate } from '@/futures/pair/feeRates';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { useMayTrade } from '@/futures/screens/components/useMayTrade';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

interface Options {
  symbol: ExchangeSymbol;
  /** The pair by whose name and prices the user knows it. */
  shown: ExchangeSymbol;
  leverage: number;
  investInfo: InvestInfo;
  latestPrice?: number;
}

/** Where a position would be liquidated that opens at a price, as its user sees both. */
export const useLiquidationOf = ({ symbol, shown, leverage, investInfo, latestPrice }: Options) => {
  const tiers = useLeverageTiers(symbol.symbol, useMayTrade()).data;
  const { taker: takerFee } = useFeeRate(symbol.symbol);
  const liquidationText = useLiquidationText(shown);
  return (side: CustomOrderSide, price: Numeric = 0): string => {
    const seen =
      tiers &&
      liquidationOfOpening({
        symbol,
        side,
        leverage,
        investInfo,
        price,
        takerFee,
        leverageConfigs: tiers.rows,
      });
    return seen ? liquidationText({ price: seen.toFixed(), latestPrice }) : '--';
  };
};
