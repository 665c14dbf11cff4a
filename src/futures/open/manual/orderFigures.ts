import { CalculateUtils } from '@/futures/account/CalculateUtils';
import {
  availableBalanceIn,
  type CustomAsset,
  type FuturesPosition,
  isVirtualSymbol,
} from '@/futures/account/customAsset';
import type { SymbolSettings } from '@/futures/account/symbolSettings';
import type { LeverageTiers } from '@/futures/pair/allLeverageTiers';
import type { FeeRate, FeeType } from '@/futures/pair/feeRates';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { MultiIntermediaryEquity } from '@/futures/terms/funds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { marketImpact } from '@/order/submit/TradeValidator';
import type { CustomOrderSide, CustomOrderType } from '@/order/terms';

/** Server data of the account and the pair. */
export interface TradeTerms {
  asset: CustomAsset;
  settings: SymbolSettings;
  tiers: LeverageTiers;
  fee: FeeRate;
}

export interface PricedOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  orderType: CustomOrderType;
  feeType: FeeType;
  reduceOnly?: boolean;
  quantity: Numeric;
  /** The limit price, or the current price for market orders. */
  tradePrice: SafeDecimal;
}

export interface OrderFigures {
  /** Maximum order size in the base coin, for buy and sell orders. */
  canBuy: SafeDecimal;
  /** Quantity that closes an existing position. */
  closing: SafeDecimal;
  /** Margin for the part that opens a position. In the quote coin, like `fee`. */
  margin: SafeDecimal;
  fee: SafeDecimal;
  /** Liquidation price of the resulting position, or of what is left of a reduced one. 0 if there is none, NaN while unknown. */
  liquidationPrice: SafeDecimal;
}

/** Whether an order only closes. Take-profit and stop-loss then have nothing to protect. */
export const isClosingOnly = ({ closing, margin }: Pick<OrderFigures, 'closing' | 'margin'>): boolean =>
  closing.greaterThan(0) && margin.isZero();

const sum = (amounts: Numeric[]) =>
  amounts.reduce((total: SafeDecimal, amount) => total.plus(amount), new SafeDecimal(0));
/** 0 without a position. */
const positionSizeOf = (position?: FuturesPosition) => new SafeDecimal(position?.positionQuantity ?? 0).abs();

/**
 * Positions that an order affects. `own`: the one that it increases. `other`: the opposite one. `closed`: the opposite one, if
 * the order closes it first, as in one-way mode (`BUYSELL`). In hedge mode (`OPENCLOSE`), both can be open.
 */
export const affectedPositions = (
  { positionMap, positionMode }: CustomAsset,
  { symbol, side, reduceOnly }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly'>,
) => {
  const positions = positionMap[symbol.symbol] ?? [];
  const own = positions.find(({ position_side }) => position_side === (side === 'BUY' ? 'LONG' : 'SHORT'));
  const other = positions.find((position) => position !== own);
  return { own, other, closed: reduceOnly || positionMode === 'BUYSELL' ? other : undefined };
};

/** Quantity of an opposite position that an order closes first. */
export const closedQuantityOf = (
  asset: CustomAsset,
  { quantity, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'reduceOnly' | 'quantity'>,
): SafeDecimal => SafeDecimal.min(quantity, positionSizeOf(affectedPositions(asset, order).closed));

/**
 * Quantity of an open order that can be in its position once all is filled.
 * Leaves out what the filled part has closed, and what was closed since.
 */
export const openableQuantityOf = (
  asset: CustomAsset,
  { quantity, filled, ...order }: Pick<PricedOrder, 'symbol' | 'side' | 'quantity'> & { filled: Numeric },
): SafeDecimal =>
  new SafeDecimal(quantity)
    .minus(filled)
    .plus(SafeDecimal.min(filled, positionSizeOf(affectedPositions(asset, order).own)));

/** Value of one dollar in the quote coin, if it can be derived from the pair's price. */
const quotePerDollar = (symbol: ExchangeSymbol, price: SafeDecimal): Numeric | undefined => {
  // USDT, which counts as a dollar.
  if (symbol.quote === MultiIntermediaryEquity) return 1;
  // Coin-margined pairs trade dollars, so their price is the value of one.
  return SymbolUtils.isFuturesCMSymbol(symbol) ? price : undefined;
};

/**
 * Balance that covers a pair's cross positions, without their unrealized profit. Excludes margin that open orders and the
 * remaining pairs use, as it could be lost. In multi-asset mode it is the equity of the whole account, except for demo pairs.
 */
const crossBalance = (
  asset: CustomAsset,
  { symbol, tradePrice }: Pick<PricedOrder, 'symbol' | 'tradePrice'>,
) => {
  // In multi-asset mode, the first entry of `quoteRisks` has the values of the whole account.
  const {
    positionMap,
    assets_margin_mode,
    quoteRisks: [risk],
  } = asset;
  const crossPositions = (positionMap[symbol.symbol] ?? []).filter(
    ({ isolated_mode }) => isolated_mode === 'CROSS',
  );
  const rate = quotePerDollar(symbol, tradePrice);
  if (assets_margin_mode === 'MULTI' && risk && rate && !isVirtualSymbol(symbol.symbol)) {
    // The account's equity and maintenance margin include those of these positions, which the liquidation price adds itself.
    const positionEquity = sum(
      crossPositions.map(({ unrealizedPnl, maint_margin }) =>
        new SafeDecimal(orNaN(unrealizedPnl)).minus(maint_margin),
      ),
    );
    return new SafeDecimal(risk.multi_mode_equity)
      .minus(risk.multi_maint_margin)
      .times(rate)
      .minus(positionEquity);
  }
  if (assets_margin_mode === 'unknown' && !isVirtualSymbol(symbol.symbol)) return new SafeDecimal(Number.NaN);
  // Adds the margin and the losses of these positions, which the available balance excludes.
  return sum([
    availableBalanceIn(asset, symbol.quote),
    ...crossPositions.map(({ unrealizedPnl, initialMargin }) =>
      new SafeDecimal(orNaN(initialMargin)).minus(SafeDecimal.min(0, orNaN(unrealizedPnl))),
    ),
  ]);
};

/** Liquidation price of the position after an order. 0 if there is none, NaN while unknown. */
const liquidationPriceAfter = (
  order: PricedOrder,
  { asset, settings, tiers, fee: rates }: TradeTerms,
  {
    opening,
    closing,
    margin,
    fee,
  }: Pick<OrderFigures, 'closing' | 'margin' | 'fee'> & { opening: SafeDecimal },
): SafeDecimal => {
  const { side, tradePrice } = order;
  const zero = new SafeDecimal(0);
  const { own, other, closed } = affectedPositions(asset, order);
  const isOpening = opening.greaterThan(0);
  // An order that only closes leaves a position in the opposite direction.
  const isLong = isOpening ? side === 'BUY' : side === 'SELL';
  // The order increases the own position, or leaves a part of the opposite one.
  const existing = isOpening ? own : closed;
  const keptQuantity = isOpening ? positionSizeOf(own) : positionSizeOf(closed).minus(closing);
  const newQuantity = keptQuantity.plus(opening);
  if (newQuantity.isNaN()) return newQuantity;
  if (!newQuantity.greaterThan(0)) return zero;

  const openedValue = opening.times(tradePrice);
  const avgPrice = keptQuantity
    .times(existing?.avgPrice ?? 0)
    .plus(openedValue)
    .div(newQuantity);
  // The quantity of a short position is negative.
  const closedProfit = closed
    ? tradePrice
        .minus(closed.avgPrice)
        .times(closing)
        .times(Number(closed.positionQuantity) < 0 ? -1 : 1)
    : zero;
  const isCross = settings.marginType === 'CROSS';
  // Closing a part of an isolated position releases the same part of its margin.
  const isolatedMargin = existing
    ? keptQuantity.times(orNaN(existing.isolatedMargin)).div(positionSizeOf(existing))
    : zero;
  // In hedge mode, the position in the other direction shares the balance if it is a cross position.
  const remainingOther = other === closed ? undefined : other;
  const hedgePosition = isOpening ? remainingOther : own;
  return calcuLiquidationPrice({
    leverageConfigs: tiers.rows,
    position: newQuantity,
    avgPrice,
    side: isLong ? 'long' : 'short',
    assets: isCross ? crossBalance(asset, order).plus(closedProfit) : margin.plus(isolatedMargin),
    // The margin of an isolated position only pays the fee for opening it.
    otherSpending: isCross ? fee : openedValue.times(rates[order.feeType]),
    opposite:
      isCross && hedgePosition
        ? { quantity: hedgePosition.positionQuantity, avgPrice: hedgePosition.avgPrice }
        : undefined,
  });
};

/** Calculates the cost of an order and the liquidation price of the resulting position. */
export const orderFigures = (order: PricedOrder, terms: TradeTerms): OrderFigures => {
  const { asset, settings, fee: rates } = terms;
  const { symbol, reduceOnly, tradePrice } = order;
  const zero = new SafeDecimal(0);
  const { closed } = affectedPositions(asset, order);
  if (tradePrice.isZero() || !settings.leverage)
    return {
      canBuy: reduceOnly ? positionSizeOf(closed) : zero,
      closing: zero,
      margin: zero,
      fee: zero,
      liquidationPrice: new SafeDecimal(Number.NaN),
    };
  const quantity = new SafeDecimal(order.quantity);
  const closing = closedQuantityOf(asset, order);
  const opening = reduceOnly ? zero : quantity.minus(closing);
  const margin = opening.times(tradePrice).div(settings.leverage);
  const fee = quantity.times(tradePrice).times(rates[order.feeType]);

  const available = new SafeDecimal(availableBalanceIn(asset, symbol.quote));
  // The exchange reserves the taker fee for all orders, and market orders can be filled at a slightly worse price.
  const marginPerUnit = new SafeDecimal(1)
    .div(settings.leverage)
    .plus(rates.taker)
    .plus(CalculateUtils.isFuturesLimit(order.orderType) ? 0 : marketImpact)
    .times(tradePrice);
  const canBuy = positionSizeOf(closed).plus(reduceOnly ? 0 : available.div(marginPerUnit));
  const liquidationPrice = liquidationPriceAfter(order, terms, { opening, closing, margin, fee });
  return { canBuy, closing, margin, fee, liquidationPrice };
};
