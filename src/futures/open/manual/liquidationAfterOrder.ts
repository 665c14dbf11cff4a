import {
  availableBalanceIn,
  type CustomAsset,
  type FuturesPosition,
  isVirtualSymbol,
} from '@/futures/account/customAsset';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { MultiIntermediaryEquity } from '@/futures/terms/funds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { affectedPositions, positionSizeOf } from './affectedPositions';
import type { PricedOrder, TradeTerms } from './orderTerms';

const sum = (amounts: Numeric[]) =>
  amounts.reduce((total: SafeDecimal, amount) => total.plus(amount), new SafeDecimal(0));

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
    // The account's equity and maintenance margin include these positions. Their part is removed here, as `calcuLiquidationPrice`
    // calculates it itself, for the price at the liquidation.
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

interface OrderParts {
  /** Quantity that opens or increases a position. */
  opening: SafeDecimal;
  /** Quantity that closes the opposite position first. */
  closing: SafeDecimal;
  /** Margin for the opening part, in the quote coin. */
  margin: SafeDecimal;
  /** Fee for both parts, in the quote coin. */
  fee: SafeDecimal;
}

/**
 * The position that an order leads to: `existing` before the order, of which it leaves `keptQuantity`. `hedge` is a position in the
 * opposite direction that stays open beside it.
 */
const resultingPosition = (
  { own, other, closed }: ReturnType<typeof affectedPositions>,
  side: PricedOrder['side'],
  { opening, closing }: Pick<OrderParts, 'opening' | 'closing'>,
) => {
  if (opening.greaterThan(0))
    return {
      isLong: side === 'BUY',
      existing: own,
      keptQuantity: positionSizeOf(own),
      // In one-way mode, the order has closed the opposite position before.
      hedge: closed ? undefined : other,
    };
  // The order only closes, so a part of the opposite position is left.
  return {
    isLong: side === 'SELL',
    existing: closed,
    keptQuantity: positionSizeOf(closed).minus(closing),
    hedge: own,
  };
};

/** Profit of closing a part of a position, before fees. */
const closedProfitOf = (
  { avgPrice, positionQuantity }: FuturesPosition,
  closing: SafeDecimal,
  price: SafeDecimal,
) => {
  const longProfit = price.minus(avgPrice).times(closing);
  const isShort = Number(positionQuantity) < 0;
  return longProfit.times(isShort ? -1 : 1);
};

/**
 * Liquidation price of the position that an order leads to: a new or increased one, or what is left of the opposite one. 0 if there
 * is none, NaN while unknown.
 */
export const liquidationPriceAfter = (
  order: PricedOrder,
  { asset, settings, tiers, fee: rates }: TradeTerms,
  { opening, closing, margin, fee }: OrderParts,
): SafeDecimal => {
  const { side, tradePrice } = order;
  const zero = new SafeDecimal(0);
  const positions = affectedPositions(asset, order);
  const { isLong, existing, keptQuantity, hedge } = resultingPosition(positions, side, { opening, closing });
  const newQuantity = keptQuantity.plus(opening);
  if (newQuantity.isNaN()) return newQuantity;
  if (!newQuantity.greaterThan(0)) return zero;

  const openedValue = opening.times(tradePrice);
  const keptValue = keptQuantity.times(existing?.avgPrice ?? 0);
  const shared = {
    leverageConfigs: tiers.rows,
    position: newQuantity,
    avgPrice: keptValue.plus(openedValue).div(newQuantity),
    side: isLong ? 'long' : 'short',
  } as const;

  if (settings.marginType === 'CROSS') {
    const closedProfit = positions.closed ? closedProfitOf(positions.closed, closing, tradePrice) : zero;
    return calcuLiquidationPrice({
      ...shared,
      assets: crossBalance(asset, order).plus(closedProfit),
      otherSpending: fee,
      // Cross positions share the balance.
      opposite: hedge && { quantity: hedge.positionQuantity, avgPrice: hedge.avgPrice },
    });
  }
  // Closing a part of an isolated position releases the same part of its margin.
  const keptMargin = existing
    ? keptQuantity.times(orNaN(existing.isolatedMargin)).div(positionSizeOf(existing))
    : zero;
  return calcuLiquidationPrice({
    ...shared,
    assets: margin.plus(keptMargin),
    // The margin of an isolated position only pays the fee for opening it.
    otherSpending: openedValue.times(rates[order.feeType]),
  });
};
