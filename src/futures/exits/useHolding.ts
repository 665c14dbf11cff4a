import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { openQuantityOf, profitAfterLeaderShare } from '@/futures/oneClick/figures';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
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
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';
import { displayedQuantityOf } from './displayedExits';
import type { Holding } from './exit';
import { type PositionEntry, priceAtReturn, returnAtPrice } from './returnAtPrice';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { useFuturesTPSLConfig } from './tpslConfig';

// Describes what exits close: `usePositionHolding` an open position, `useOrderHolding` one that a manual order will open,
// `useOneClickHolding` an open one-click position, and `useOpeningHolding` a planned one. The server manages a one-click position
// as one order with its own margin.

interface PositionToExit extends Pick<Holding, 'symbol' | 'latest' | 'prices' | 'liquidation' | 'clearance'> {
  entry: PositionEntry;
  quantity: Numeric;
}

const holdingOf = ({ symbol, entry, quantity, ...openingTerms }: PositionToExit): Holding => ({
  symbol,
  coin: symbol.quoteDisplay,
  margin: new SafeDecimal(quantity).abs().times(entry.price).div(entry.leverage),
  isLong: entry.isLong,
  held: new SafeDecimal(quantity).abs(),
  entryPrice: entry.price,
  ...openingTerms,
  returnAt: (price) => returnAtPrice(entry, price),
  priceAt: (rate) => priceAtReturn(entry, rate),
});

const useMarket = ({ symbol, base, quote }: ExchangeSymbol) => {
  const pair = { base, quote };
  const latest = useTicker(pair)?.latest;
  return {
    latest: latest === undefined ? undefined : new SafeDecimal(latest).toFixed(),
    mark: useFuturesIndex(pair)?.mark_price,
    fee: useFeeRate(symbol).taker,
    // Minimum distance of a stop-loss from the liquidation price, as a fraction of it.
    clearance: useFuturesTPSLConfig(symbol)?.offsetLimit,
  };
};

/**
 * An open position, except one-click ones. `returnAt` is NaN while the leverage is unknown, but exits can still be set as prices.
 * Undefined if the side is unknown: a stop-loss for a long position would close a short one immediately.
 */
export const usePositionHolding = (position: FuturesPosition): Holding | undefined => {
  const symbol = useSymbolWithDefault(position.symbol);
  const { latest, mark, fee, clearance } = useMarket(symbol);
  const { avgPrice: price, positionQuantity: quantity, maint_price } = position;
  const hasLeverage = Number(position.leverage) > 0;
  const pairLeverage = useFuturesSymbolTradeInfo(position.symbol, !hasLeverage)?.leverage;
  const leverage = (hasLeverage ? position.leverage : pairLeverage) ?? Number.NaN;
  if (position.position_side === 'unknown') return undefined;
  const isLong = position.position_side === 'LONG';
  return holdingOf({
    symbol,
    entry: { isLong, price, leverage, fee },
    quantity,
    latest,
    prices: { LASTPRICE: latest, MARKPRICE: mark },
    liquidation: maint_price,
    clearance,
  });
};

export interface PlannedOrder {
  symbol: string;
  side: CustomOrderSide;
  /** In the unit of `investSide`. */
  quantity: string;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  /** Quantity that closes an opposite position, as it is now. */
  closing?: Numeric;
  /** Limit price. */
  price?: string;
  triggerPrice?: string;
  /** The order is in the book: it fills at its own price, also if the market has passed that. */
  isPlaced?: boolean;
  /** Liquidation price of the new position. */
  liquidation: Numeric | undefined;
}

interface Market {
  latest?: string;
  mark?: Numeric;
}

type MarketData = Omit<ReturnType<typeof useMarket>, keyof Market> & Market & { symbol: ExchangeSymbol };

const orderHolding = (order: PlannedOrder, { symbol, latest, mark, fee, clearance }: MarketData): Holding => {
  const { side, investSide, leverage, liquidation, closing = 0 } = order;
  const isLong = side === 'BUY';
  // The order is placed when its trigger price is reached, or immediately.
  const market = order.triggerPrice || latest;
  // A limit beyond the market price is filled at the market price.
  const knownPrices = [order.price, market].filter((price) => Number(price) > 0).map((price) => price ?? 0);
  const marketAtFill = knownPrices.length
    ? SafeDecimal[isLong ? 'min' : 'max'](...knownPrices)
    : new SafeDecimal(0);
  const price = order.isPlaced && Number(order.price) > 0 ? new SafeDecimal(order.price ?? 0) : marketAtFill;
  // Exits of an order that waits for its price are compared with that price.
  const isWaiting = !marketAtFill.equals(latest ?? 0);
  const zero = new SafeDecimal(0);
  const orderQuantity = price.isZero()
    ? zero
    : CalculateUtils.getTradeQty({
        qty: order.quantity,
        curPrice: price,
        investSide,
        orderSide: side,
        leverage,
      }).abs();
  const openedQuantity = orderQuantity.minus(closing);
  // An order that only closes a position opens all of its quantity if that position is gone by then.
  const quantity = openedQuantity.greaterThan(0) ? openedQuantity : orderQuantity;
  return {
    ...holdingOf({
      symbol,
      entry: { isLong, price, leverage, fee },
      quantity,
      latest,
      prices: isWaiting
        ? { LASTPRICE: marketAtFill, MARKPRICE: marketAtFill }
        : { LASTPRICE: latest, MARKPRICE: mark },
      liquidation,
      clearance,
    }),
    // Cut to the decimals with which the pair is traded.
    held: quantity.toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN),
  };
};

/**
 * Returns a function that describes the position that a manual order will open, at current or given prices. A buy limit above the
 * market fills at the market.
 */
export const useOrderHoldings = (order: PlannedOrder): ((at?: Market) => Holding) => {
  const symbol = useSymbolWithDefault(order.symbol);
  const { fee, clearance, ...live } = useMarket(symbol);
  return (overrides = {}) => orderHolding(order, { symbol, fee, clearance, ...live, ...overrides });
};

export const useOrderHolding = (order: PlannedOrder): Holding => useOrderHoldings(order)();

/** An open one-click position without market data. `symbol`: the displayed pair. */
export const oneClickHolding = (
  order: OneClickPosition,
  symbol: ExchangeSymbol,
  takerFee: Numeric,
): Holding => {
  const { quote, symbolMode: mode, sideForUI, quote_invest, maint_price_for_ui } = order;
  const held = displayedQuantityOf(order, openQuantityOf(order).abs().toFixed());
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
    held,
    entryPrice: order.active_position_avg_price_for_ui,
    prices: {},
    liquidation: Number(held) ? maint_price_for_ui : undefined,
    // Without the share paid for parts that were closed before.
    userProfitOf: (profit) => profitAfterLeaderShare({ ...order, given_share_profit: undefined }, profit),
    // `tpslPriceToProfitRate` expects a traded price, but `tpslProfitRateToPrice` returns a displayed one.
    returnAt: (price) =>
      SimpleFuturesTPSLUtils.tpslPriceToProfitRate(tradedPrice(price), { order, takerFee }),
    priceAt: (tpslProfitRate) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
  };
};

export const useOneClickHolding = (order: OneClickPosition): Holding => {
  const { base, quote, symbolForUI, symbolMode } = order;
  const market = useMarket(useSymbolWithDefault(`${base}/${quote}`));
  // The displayed pair.
  const symbol = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  const latest = parsePriceForMode(market.latest, symbolForUI, symbolMode);
  const { leverage, quote_invest } = order;
  return {
    ...oneClickHolding(order, symbol, market.fee),
    latest,
    // Exits of one-click positions always watch the last price.
    prices: { LASTPRICE: latest },
    clearance: market.clearance,
    // A stop-loss can lock in profit after the price has moved by the fraction `clearance`. This is the profit at that point.
    lockFrom: new SafeDecimal(orNaN(market.clearance)).times(orNaN(leverage)).times(orNaN(quote_invest)),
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
export const useOpeningHoldings = ({ investInfo, ...opening }: Omit<Opening, 'side'>) => {
  const { symbol, leverage, feeType = 'taker' } = opening;
  const { fee, clearance, ...market } = useMarket(symbol);
  const openingFee = useFeeRate(symbol.symbol)[feeType];
  const mode = symbol.options?.futuresMode;
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  const latest = parsePriceForMode(market.latest, displayedPair, mode);
  const tiers = useLeverageTiers(symbol.symbol).data?.rows;
  return (side: CustomOrderSide, openingPrice = opening.triggerPrice): Holding => {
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
      held: 0,
      entryPrice: price,
      latest,
      // Exits are compared with the price at which the position will open.
      prices: { LASTPRICE: price },
      liquidation,
      clearance,
      returnAt: (reached) =>
        SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({ ...openingTerms, price: reached }),
      priceAt,
    };
  };
};

export const useOpeningHolding = ({ side, ...opening }: Opening): Holding =>
  useOpeningHoldings(opening)(side);
