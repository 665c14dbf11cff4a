import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { type FeeType, useFeeRate } from '@/futures/pair/feeRates';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import type { PositionToExit } from './PositionToExit';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { useExitMarket } from './useExitMarket';

// The form that opens a one-click position also sets its exits: take-profit and stop-loss. To convert them between prices and
// returns, the app needs figures of the position (`PositionToExit`). This file calculates them before the position exists.

/** A one-click position as chosen in the form that opens it. */
export interface Opening {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  investInfo: InvestInfo;
  /** Opening price, by default the latest price. */
  triggerPrice?: string;
  /** Fee of the opening, by default the taker's. Exits always pay that. */
  feeType?: FeeType;
}

/** Liquidation price of a planned position. Undefined until an amount is entered. All prices are displayed ones. */
export const liquidationOfOpening = ({
  symbol,
  side,
  leverage,
  investInfo,
  price,
  fee,
  leverageConfigs,
}: Omit<Opening, 'triggerPrice' | 'feeType'> & {
  price: Numeric;
  /** Fraction of the value. The opening fee is deducted from the margin. */
  fee: Numeric;
  leverageConfigs: readonly LeverageTier[];
}): SafeDecimal | undefined => {
  if (!(Number(price) > 0) || !(Number(investInfo.invest) > 0)) return undefined;
  const isCoinMargined = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  // The displayed price of a coin-margined pair is 1 / the traded one, so this converts in both directions. A liquidation price of
  // 0 stays 0: there is none.
  const convertPrice = (displayed: Numeric) =>
    isCoinMargined && Number(displayed) ? new SafeDecimal(1).div(displayed) : new SafeDecimal(displayed);
  const tradedPrice = convertPrice(price);
  const value = new SafeDecimal(investInfo.invest).times(leverage);
  return convertPrice(
    calcuLiquidationPrice({
      leverageConfigs,
      position: value.div(tradedPrice),
      avgPrice: tradedPrice,
      // Coin-margined pairs are traded in the direction opposite to the displayed one.
      side: (side === 'BUY') === isCoinMargined ? 'short' : 'long',
      assets: new SafeDecimal(investInfo.invest).plus(investInfo.reverseMargin ?? 0),
      otherSpending: value.times(fee),
    }),
  );
};

/**
 * Returns a function that calculates the figures of a planned position for either direction, as a form can offer both. It
 * optionally takes another opening price. All prices are displayed ones.
 */
export const useOpeningPositionToExitFor = ({ investInfo, ...opening }: Omit<Opening, 'side'>) => {
  const { symbol, leverage, feeType = 'taker' } = opening;
  const { fee, minStopDistance, ...market } = useExitMarket(symbol);
  const openingFee = useFeeRate(symbol.symbol)[feeType];
  const mode = symbol.options?.futuresMode;
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  const latest = parsePriceForMode(market.latest, displayedPair, mode);
  const tiers = useLeverageTiers(symbol.symbol).data?.rows;
  return (side: CustomOrderSide, openingPrice = opening.triggerPrice): PositionToExit => {
    const price = openingPrice || latest || '0';
    const openingTerms = { side, triggerPrice: price, leverage, feeRate: fee, openingFee, mode };
    // The functions ending in "2" are for positions that aren't opened yet.
    const priceAt = (rate: Numeric) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice2({ ...openingTerms, rate });
    const liquidation =
      tiers &&
      liquidationOfOpening({
        symbol,
        side,
        leverage,
        investInfo,
        price,
        fee: openingFee,
        leverageConfigs: tiers,
      });
    return {
      symbol: displayedPair,
      coin: symbol.quoteDisplay,
      // Returns don't count the additional margin (`reverseMargin`), which only moves the liquidation price away.
      margin: investInfo.invest,
      isLong: side === 'BUY',
      isInverted: mode === GridFuturesMode.coin_m,
      // Exits of a new position always close all of it, so its quantity isn't needed.
      openQuantity: 0,
      entryPrice: price,
      latest,
      // Exits are compared with the price at which the position will open.
      prices: { LASTPRICE: price },
      liquidation,
      minStopDistance,
      returnAt: (reached) =>
        SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({ ...openingTerms, price: reached }),
      priceAt,
    };
  };
};

/** Figures of a planned position whose direction is known. */
export const useOpeningPositionToExit = ({ side, ...opening }: Opening): PositionToExit =>
  useOpeningPositionToExitFor(opening)(side);
