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
  openingFee,
  leverageConfigs,
}: Omit<Opening, 'triggerPrice' | 'feeType'> & {
  price: Numeric;
  /** Fraction of the value. Deducted from the margin. */
  openingFee: Numeric;
  leverageConfigs: readonly LeverageTier[];
}): SafeDecimal | undefined => {
  if (!(Number(price) > 0) || !(Number(investInfo.invest) > 0)) return undefined;
  // Coin-margined pairs are traded in the opposite direction, at 1 ÷ the displayed price.
  const isCoinMargined = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  const isDisplayedLong = side === 'BUY';
  const isTradedLong = isCoinMargined ? !isDisplayedLong : isDisplayedLong;
  /** Converts displayed prices to traded ones, and back. A liquidation price of 0 stays 0: there is none. */
  const convertPrice = (from: Numeric) =>
    isCoinMargined && Number(from) ? new SafeDecimal(1).div(from) : new SafeDecimal(from);
  const tradedPrice = convertPrice(price);
  const value = new SafeDecimal(investInfo.invest).times(leverage);
  const tradedLiquidation = calcuLiquidationPrice({
    leverageConfigs,
    position: value.div(tradedPrice),
    avgPrice: tradedPrice,
    side: isTradedLong ? 'long' : 'short',
    assets: new SafeDecimal(investInfo.invest).plus(investInfo.reverseMargin ?? 0),
    otherSpending: value.times(openingFee),
  });
  return convertPrice(tradedLiquidation);
};

/**
 * Returns a function that calculates the figures of a planned position for either direction, as a form can offer both. It
 * optionally takes another opening price. All prices are displayed ones.
 */
export const useOpeningPositionToExitFor = ({ investInfo, ...opening }: Omit<Opening, 'side'>) => {
  const { symbol, leverage, feeType = 'taker' } = opening;
  const { fee: closingFee, minStopDistance, latest: tradedLatest } = useExitMarket(symbol);
  const openingFee = useFeeRate(symbol.symbol)[feeType];
  const mode = symbol.options?.futuresMode;
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  const latest = parsePriceForMode(tradedLatest, displayedPair, mode);
  const tiers = useLeverageTiers(symbol.symbol).data?.rows;
  return (side: CustomOrderSide, chosenPrice = opening.triggerPrice): PositionToExit => {
    const entryPrice = chosenPrice || latest || '0';
    const openingTerms = {
      side,
      triggerPrice: entryPrice,
      leverage,
      feeRate: closingFee,
      openingFee,
      mode,
    };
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
        price: entryPrice,
        openingFee,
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
      entryPrice,
      latest,
      // Exits are compared with the price at which the position will open.
      prices: { LASTPRICE: entryPrice },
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
