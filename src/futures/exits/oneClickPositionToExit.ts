import { openQuantityOf, profitAfterLeaderShare } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { type FeeType, useFeeRate } from '@/futures/pair/feeRates';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { displayedQuantityOf } from './displayedExits';
import type { PositionToExit } from './exit';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { useExitMarket } from './useExitMarket';

/** An open one-click position without market data. `symbol`: the displayed pair. */
export const oneClickPositionToExit = (
  order: OneClickOrder,
  symbol: ExchangeSymbol,
  takerFee: Numeric,
): PositionToExit => {
  const { quote, symbolMode: mode, sideForUI, quote_invest, maint_price_for_ui } = order;
  const openQuantity = displayedQuantityOf(order, openQuantityOf(order).abs().toFixed());
  const isCoinMargined = mode === GridFuturesMode.coin_m;
  const tradedPrice = (price: Numeric) =>
    isCoinMargined ? new SafeDecimal(1).div(price) : new SafeDecimal(price);
  return {
    // Coin-margined pairs trade in whole dollars. Their decimals would round small coin quantities to 0.
    symbol: isCoinMargined ? { ...symbol, amount: getFuturesCoinPrecision(quote) } : symbol,
    coin: SymbolDataProvider.getCoinDisplay(quote),
    margin: orNaN(quote_invest),
    isLong: sideForUI === 'BUY',
    isInverted: isCoinMargined,
    openQuantity,
    entryPrice: order.active_position_avg_price_for_ui,
    prices: {},
    liquidation: Number(openQuantity) ? maint_price_for_ui : undefined,
    // Without the share paid for parts that were closed before.
    userProfitOf: (profit) => profitAfterLeaderShare({ ...order, given_share_profit: undefined }, profit),
    // `tpslPriceToProfitRate` expects a traded price, but `tpslProfitRateToPrice` returns a displayed one.
    returnAt: (price) =>
      SimpleFuturesTPSLUtils.tpslPriceToProfitRate(tradedPrice(price), { order, takerFee }),
    priceAt: (tpslProfitRate) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
  };
};

export const useOneClickPositionToExit = (order: OneClickOrder): PositionToExit => {
  const { base, quote, symbolForUI, symbolMode } = order;
  const market = useExitMarket(useSymbolWithDefault(`${base}/${quote}`));
  // The displayed pair.
  const symbol = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  const latest = parsePriceForMode(market.latest, symbolForUI, symbolMode);
  const { leverage, quote_invest } = order;
  return {
    ...oneClickPositionToExit(order, symbol, market.fee),
    latest,
    // Exits of one-click positions always watch the last price.
    prices: { LASTPRICE: latest },
    minStopDistance: market.minStopDistance,
    // A stop-loss can lock in profit after the price has moved by the fraction `minStopDistance`. This is the profit at that
    // point.
    minProfitToLock: new SafeDecimal(orNaN(market.minStopDistance))
      .times(orNaN(leverage))
      .times(orNaN(quote_invest)),
  };
};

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
 * Returns a function that describes a planned one-click position in either direction, at the opening price or another one. All
 * prices are displayed ones.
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
    // The functions ending in "2" are those for planned positions.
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

export const useOpeningPositionToExit = ({ side, ...opening }: Opening): PositionToExit =>
  useOpeningPositionToExitFor(opening)(side);
