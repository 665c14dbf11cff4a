import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { heldBy } from '@/futures/oneClick/figures';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { useFeeRate } from '@/futures/pair/feeRates';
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
import type { Holding } from './exit';
import { type Entry, priceAtReturn, returnAtPrice } from './returnAtPrice';
import { shownQuantityOf } from './shownExits';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { useFuturesTPSLConfig } from './tpslConfig';

// What an exit closes: a position or an order, placed by hand or at one click.

interface Held extends Pick<Holding, 'symbol' | 'latest' | 'prices' | 'liquidation' | 'clearance'> {
  entry: Entry;
  quantity: Numeric;
}

const holdingOf = ({ symbol, entry, quantity, ...about }: Held): Holding => ({
  symbol,
  coin: symbol.quoteDisplay,
  margin: new SafeDecimal(quantity).abs().times(entry.price).div(entry.leverage),
  isLong: entry.isLong,
  held: new SafeDecimal(quantity).abs(),
  openedAt: entry.price,
  ...about,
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
    clearance: useFuturesTPSLConfig(symbol)?.offsetLimit,
  };
};

/**
 * While its leverage is unknown no return can be told; a price closes it all the same. Nothing where nobody knows its side: what
 * limits the loss of a long position closes a short one at once.
 */
export const usePositionHolding = (position: FuturesPosition): Holding | undefined => {
  const symbol = useSymbolWithDefault(position.symbol);
  const { latest, mark, fee, clearance } = useMarket(symbol);
  const { avgPrice: price, positionQuantity: quantity, maint_price } = position;
  const isTold = Number(position.leverage) > 0;
  const ofPair = useFuturesSymbolTradeInfo(position.symbol, !isTold)?.leverage;
  const leverage = (isTold ? position.leverage : ofPair) ?? Number.NaN;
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

export interface Ordered {
  symbol: string;
  side: CustomOrderSide;
  quantity: string;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  /** So many coins of it close what is held the other way round: only the rest opens something. */
  closing?: Numeric;
  /** The limit, and the price for which the order waits. */
  price?: string;
  triggerPrice?: string;
  /** Where its position will be liquidated. */
  liquidation: Numeric | undefined;
}

interface Market {
  latest?: string;
  mark?: Numeric;
}

type Live = Omit<ReturnType<typeof useMarket>, keyof Market> & Market & { symbol: ExchangeSymbol };

const orderHolding = (order: Ordered, { symbol, latest, mark, fee, clearance }: Live): Holding => {
  const { side, investSide, leverage, liquidation, closing = 0 } = order;
  const isLong = side === 'BUY';
  const market = order.triggerPrice || latest;
  const known = [order.price, market].filter((price) => Number(price) > 0).map((price) => price ?? 0);
  const price = known.length ? SafeDecimal[isLong ? 'min' : 'max'](...known) : new SafeDecimal(0);
  const isWaiting = !price.equals(latest ?? 0);
  const none = new SafeDecimal(0);
  const ordered = price.isZero()
    ? none
    : CalculateUtils.getTradeQty({
        qty: order.quantity,
        curPrice: price,
        investSide,
        orderSide: side,
        leverage,
      }).abs();
  const quantity = SafeDecimal.max(none, ordered.minus(closing));
  return {
    ...holdingOf({
      symbol,
      entry: { isLong, price, leverage, fee },
      quantity,
      latest,
      prices: isWaiting ? { LASTPRICE: price, MARKPRICE: price } : { LASTPRICE: latest, MARKPRICE: mark },
      liquidation,
      clearance,
    }),
    // Cut to the decimals with which the pair is traded.
    held: quantity.toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN),
    isOrdered: true,
  };
};

/** The position that an order will open, at the prices of now or at others. Nobody pays more than the market asks. */
export const useOrderHoldings = (order: Ordered): ((at?: Market) => Holding) => {
  const symbol = useSymbolWithDefault(order.symbol);
  const { fee, clearance, ...live } = useMarket(symbol);
  return (at = {}) => orderHolding(order, { symbol, fee, clearance, ...live, ...at });
};

export const useOrderHolding = (order: Ordered): Holding => useOrderHoldings(order)();

/** An open one-click position, beside which nothing is known of the market. */
export const oneClickHolding = (
  order: OneClickPosition,
  symbol: ExchangeSymbol,
  takerFee: Numeric,
): Holding => {
  const { quote, symbolMode: mode, sideForUI, quote_invest, maint_price_for_ui } = order;
  const held = shownQuantityOf(order, heldBy(order).abs().toFixed());
  const isTurned = mode === GridFuturesMode.coin_m;
  const real = (price: Numeric) => (isTurned ? new SafeDecimal(1).div(price) : new SafeDecimal(price));
  return {
    // A coin-margined pair is traded in whole dollars: its decimals would cut a small quantity of coins to 0.
    symbol: isTurned ? { ...symbol, amount: getFuturesCoinPrecision(quote) } : symbol,
    coin: SymbolDataProvider.getCoinDisplay(quote),
    margin: orNaN(quote_invest),
    isLong: sideForUI === 'BUY',
    held,
    openedAt: order.active_position_avg_price_for_ui,
    prices: {},
    liquidation: Number(held) ? maint_price_for_ui : undefined,
    returnAt: (price) => SimpleFuturesTPSLUtils.tpslPriceToProfitRate(real(price), { order, takerFee }),
    priceAt: (tpslProfitRate) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
  };
};

export const useOneClickHolding = (order: OneClickPosition): Holding => {
  const { base, quote, symbolForUI, symbolMode } = order;
  const market = useMarket(useSymbolWithDefault(`${base}/${quote}`));
  const symbol = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  const latest = parsePriceForMode(market.latest, symbolForUI, symbolMode);
  const { leverage, quote_invest } = order;
  return {
    ...oneClickHolding(order, symbol, market.fee),
    latest,
    prices: { LASTPRICE: latest },
    clearance: market.clearance,
    lockFrom: new SafeDecimal(orNaN(market.clearance)).times(orNaN(leverage)).times(orNaN(quote_invest)),
  };
};

export interface Opening {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  investInfo: InvestInfo;
  /** At which it will be opened; the latest price without it. */
  triggerPrice?: string;
}

/** Where that will be liquidated; nothing before it is known what goes into it. All are prices as the user sees them. */
export const liquidationOfOpening = ({
  symbol,
  side,
  leverage,
  investInfo,
  price,
  takerFee,
  leverageConfigs,
}: Omit<Opening, 'triggerPrice'> & {
  price: Numeric;
  /** A part of the value: what the opening costs is no longer under the position. */
  takerFee: Numeric;
  leverageConfigs: readonly LeverageTier[];
}): SafeDecimal | undefined => {
  if (!(Number(price) > 0) || !(Number(investInfo.invest) > 0)) return undefined;
  const isTurned = symbol.options?.futuresMode === GridFuturesMode.coin_m;
  const turned = (seen: Numeric) =>
    isTurned && Number(seen) ? new SafeDecimal(1).div(seen) : new SafeDecimal(seen);
  const real = turned(price);
  const value = new SafeDecimal(investInfo.invest).times(leverage);
  return turned(
    calcuLiquidationPrice({
      leverageConfigs,
      position: value.div(real),
      avgPrice: real,
      side: (side === 'BUY') === isTurned ? 'short' : 'long',
      assets: new SafeDecimal(investInfo.invest).plus(investInfo.reverseMargin ?? 0),
      otherSpending: value.times(takerFee),
    }),
  );
};

/**
 * A one-click position that is about to be opened in either direction, at the price of the opening or at another one. All are
 * prices as the user sees them.
 */
export const useOpeningHoldings = ({ investInfo, ...opening }: Omit<Opening, 'side'>) => {
  const { symbol, leverage } = opening;
  const { fee, clearance, ...market } = useMarket(symbol);
  const mode = symbol.options?.futuresMode;
  const shown = useSymbolForFuturesMode(symbol, mode);
  const latest = parsePriceForMode(market.latest, shown, mode);
  const tiers = useLeverageTiers(symbol.symbol).data?.rows;
  return (side: CustomOrderSide, at = opening.triggerPrice): Holding => {
    const price = at || latest || '0';
    const about = { side, triggerPrice: price, leverage, feeRate: fee, mode };
    const priceAt = (rate: Numeric) => SimpleFuturesTPSLUtils.tpslProfitRateToPrice2({ ...about, rate });
    const liquidation =
      tiers &&
      liquidationOfOpening({
        symbol,
        side,
        leverage,
        investInfo,
        price,
        takerFee: fee,
        leverageConfigs: tiers,
      });
    return {
      symbol: shown,
      coin: symbol.quoteDisplay,
      margin: investInfo.invest,
      isLong: side === 'BUY',
      held: 0,
      openedAt: price,
      latest,
      prices: { LASTPRICE: price },
      liquidation,
      clearance,
      returnAt: (reached) => SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({ ...about, price: reached }),
      priceAt,
    };
  };
};

export const useOpeningHolding = ({ side, ...opening }: Opening): Holding =>
  useOpeningHoldings(opening)(side);
