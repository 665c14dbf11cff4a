/*
 * Describes what an exit protects in one common shape, `Guarded`, whether it is an open position,
 * an order, a running one-click position or one about to be opened. `usePair` collects the live
 * prices, the fee and the minimum stop distance. Positions and orders then share `guardedBy`,
 * while the one-click variants build the result themselves, since their returns depend on the mode
 * of the pair. The functions `returnAt` and `priceAt` translate between a price and a return,
 * using the values of the render that created them. These are hooks, so they have to be called
 * unconditionally.
 */
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CalculateUtils } from '../account/CalculateUtils';
import type { FuturesPosition } from '../account/customAsset';
import { parseQtyToDisplay } from '../oneClick/coinMarginedDisplay';
import type { SimpleFuturesOrder } from '../oneClick/oneClickOrder';
import { heldBy } from '../oneClick/SimpleFuturesUtils';
import { useFeeRate } from '../pair/feeRates';
import { tierOfNotional, useLeverageTiers } from '../pair/leverageTiers';
import type { CustomOrderSide, InvestSymbolSide } from '../terms/orders';
import type { Guarded } from './exit';
import { type Entry, priceAtReturn, returnAtPrice } from './returnAtPrice';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { priceAtRate } from './TPSLLimiter';
import { useFuturesTPSLConfig } from './tpslConfig';

// What an exit closes: a position or an order, placed by hand or at one click.

/** A little before a position is liquidated. */
const before = (liquidation: Numeric | undefined, isLong: boolean, distance: Numeric = 0) =>
  liquidation === undefined
    ? undefined
    : new SafeDecimal(liquidation).times(new SafeDecimal(distance).times(isLong ? 1 : -1).plus(1));

interface Held {
  symbol: ExchangeSymbol;
  /**
   * Side, opening price, leverage and fee: the basis for converting between prices and returns.
   */
  entry: Entry;
  quantity: Numeric;
  prices: Guarded['prices'];
  /**
   * The last price a stop-loss may have before liquidation. With a liquidation at 100 and a
   * distance of 0.001, it is 100.1 for a long position and 99.9 for a short one. While the
   * distance is still loading it counts as 0, which gives the liquidation price itself.
   */
  last?: Numeric;
}

/**
 * The margin is the value at opening divided by the leverage: 2 units at 100 with leverage 10 take
 * 20. The sign of the quantity is dropped, as `isLong` already carries the side.
 */
const guardedBy = ({ symbol, entry, quantity, prices, last }: Held): Guarded => ({
  symbol,
  coin: symbol.quoteDisplay,
  margin: new SafeDecimal(quantity).abs().times(entry.price).div(entry.leverage),
  isLong: entry.isLong,
  held: new SafeDecimal(quantity).abs(),
  openedAt: entry.price,
  prices,
  last,
  returnAt: (price) => returnAtPrice(entry, price),
  priceAt: (rate) => priceAtReturn(entry, rate),
});

/**
 * `key` is the pair as "base/quote". Prices are looked up by base and quote, fee and limits by the
 * key itself. Prices can be undefined until they have loaded.
 */
const usePair = (key: string) => {
  const symbol = useSymbolWithDefault(key);
  const pair = { base: symbol.base, quote: symbol.quote };
  return {
    symbol,
    latest: useTicker(pair)?.latest,
    mark: useFuturesIndex(pair)?.mark_price,
    fee: useFeeRate(key).taker,
    distance: useFuturesTPSLConfig(key)?.offsetLimit,
  };
};

export const useGuardedPosition = (position: FuturesPosition): Guarded => {
  const { symbol, latest, mark, fee, distance } = usePair(position.symbol);
  // Without a reported leverage, 1 is assumed, so the margin equals the full value of the
  // position. `maint_price` serves as the liquidation price.
  const { avgPrice: price, leverage = 1, positionQuantity: quantity, maint_price } = position;
  const isLong = position.position_side === 'LONG';
  return guardedBy({
    symbol,
    entry: { isLong, price, leverage, fee },
    quantity,
    prices: { LASTPRICE: latest, MARKPRICE: mark },
    last: before(maint_price, isLong, distance),
  });
};

interface Ordered {
  symbol: string;
  side: CustomOrderSide;
  quantity: string;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  /** The limit, and the price for which the order waits. */
  price?: string;
  triggerPrice?: string;
  /** Where its position will be liquidated. */
  liquidation: Numeric | undefined;
}

/** The position that an order will open. Nobody pays more than the market asks. */
export const useGuardedOrder = (order: Ordered): Guarded => {
  const { side, investSide, leverage, liquidation } = order;
  const { symbol, latest, mark, fee, distance } = usePair(order.symbol);
  const isLong = side === 'BUY';
  // `||` rather than `??`, so that an empty trigger price from a form falls back to the latest
  // price as well.
  const market = order.triggerPrice || latest;
  // Missing, empty and zero prices drop out here. Otherwise a missing limit would count as 0 and
  // win the minimum for a buy order.
  const known = [order.price, market].filter((price) => Number(price) > 0).map((price) => price ?? 0);
  // With a market price of 100, a buy limit of 105 opens at 100 and one of 95 at 95. A sell limit
  // of 95 opens at 100. If no price is known, 0 stands for that and leads to a quantity of 0
  // below.
  const price = known.length ? SafeDecimal[isLong ? 'min' : 'max'](...known) : new SafeDecimal(0);
  // An order that opens at another price than the latest has to wait for it. Its exits are then
  // measured from that opening price, for the last and the mark price alike, as today's prices say
  // nothing about the moment it opens.
  const isWaiting = !price.equals(latest ?? 0);
  return guardedBy({
    symbol,
    entry: { isLong, price, leverage, fee },
    quantity: price.isZero()
      ? 0
      : CalculateUtils.getTradeQty({
          qty: order.quantity,
          curPrice: price,
          investSide,
          orderSide: side,
          leverage,
        }),
    prices: isWaiting ? { LASTPRICE: price, MARKPRICE: price } : { LASTPRICE: latest, MARKPRICE: mark },
    last: before(liquidation, isLong, distance),
  });
};

/**
 * Two views of the same position meet here: ticker, fee and limits belong to the traded pair,
 * while symbol, side and prices of the result are those shown to the user.
 */
export const useGuardedOneClick = (order: SimpleFuturesOrder): Guarded => {
  const { base, quote, symbolForUI, symbolMode: mode, sideForUI, quote_invest, maint_price_for_ui } = order;
  const { symbol, latest, fee: takerFee, distance } = usePair(`${base}/${quote}`);
  const isLong = sideForUI === 'BUY';
  // Coin-margined pairs are displayed with the inverse price, so a displayed 50000 becomes 0.00002
  // before the return is calculated. Other modes keep the price.
  const real = (price: Numeric) =>
    mode === GridFuturesMode.coin_m ? new SafeDecimal(1).div(price) : new SafeDecimal(price);
  const qty = heldBy(order).abs().toFixed();
  return {
    symbol: useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`),
    coin: symbol.quoteDisplay,
    margin: quote_invest ?? 0,
    isLong,
    held: parseQtyToDisplay({ qty, avgPrice: order.active_position_avg_price, mode, precision: 8 }),
    openedAt: order.active_position_avg_price_for_ui,
    prices: { LASTPRICE: parsePriceForMode(latest && String(latest), symbolForUI, mode) },
    last: before(maint_price_for_ui, isLong, distance),
    returnAt: (price) => SimpleFuturesTPSLUtils.tpslPriceToProfitRate(real(price), { order, takerFee }),
    priceAt: (tpslProfitRate) =>
      SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
  };
};

/**
 * What the form knows before anything is opened. The liquidation price isn't part of it, as it has
 * to be estimated from the investment and the leverage.
 */
export interface Opening {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  investInfo: InvestInfo;
  /** At which it will be opened; the latest price without it. */
  triggerPrice?: string;
}

/** A one-click position that is about to be opened. */
export const useGuardedOpening = ({ symbol, side, leverage, investInfo, triggerPrice }: Opening): Guarded => {
  const { latest, fee, distance } = usePair(symbol.symbol);
  const mode = symbol.options?.futuresMode;
  // The assumed opening price. Returns, exit prices and the liquidation estimate below start from
  // it, so without a trigger price they move with the market.
  const price = triggerPrice || new SafeDecimal(latest).toFixed();
  const isLong = side === 'BUY';
  const rows = useLeverageTiers(symbol.symbol).data?.rows;
  // The tier depends on the leveraged value, not on the investment: 100 at leverage 20 is looked
  // up as 2000.
  const tier = tierOfNotional(rows ?? [], new SafeDecimal(investInfo.invest).times(leverage));
  // Serves twice: for the exits that the user chooses, and below to turn the loss ratio at
  // liquidation into a price.
  const priceAt = (rate: Numeric) =>
    priceAtRate(
      {
        triggerPrice: price,
        takerFee: new SafeDecimal(fee),
        leverageD: new SafeDecimal(leverage),
        priceByRateSide: side,
        symbolMode: mode,
      },
      rate,
    );
  // Stays undefined without a tier, a price or an investment, and then `last` is undefined, too,
  // so no limit is derived from incomplete input.
  const liquidation =
    tier && Number(price) && Number(investInfo.invest)
      ? priceAt(SimpleFuturesTPSLUtils.calcForcedLossRatio({ investInfo, curLeverageRow: tier, leverage }))
      : undefined;
  // `held` is 0 because nothing has been opened yet. The margin is the planned investment.
  return {
    symbol: useSymbolForFuturesMode(symbol, mode),
    coin: symbol.quoteDisplay,
    margin: investInfo.invest,
    isLong,
    held: 0,
    openedAt: price,
    prices: { LASTPRICE: price },
    last: before(liquidation, isLong, distance),
    // Has to use the same opening price, side, leverage, fee and mode as `priceAt`, or a price and
    // its return would no longer match.
    returnAt: (at) =>
      SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({
        price: at,
        side,
        triggerPrice: price,
        leverage,
        feeRate: fee,
        mode,
      }),
    priceAt,
  };
};
