import {
  crossPositionsIn,
  type CustomAsset,
  type FuturesBalance,
  isVirtualSymbol,
} from '@/futures/account/customAsset';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { orderFigures } from './orderFigures';
import type { PricedOrder, TradeTerms } from './orderTerms';

/**
 * How much a coin's balance is below the margin that its positions and the open order (`released`) require. In multi-asset mode,
 * coins share their margin, so the shortfall counts as 0. Only the demo currency remains separate.
 */
const shortfallOf = (
  { assets_margin_mode, positions, virtualPositions }: CustomAsset,
  { coin, free, debts }: FuturesBalance,
  released: SafeDecimal,
) => {
  const zero = new SafeDecimal(0);
  if (assets_margin_mode === 'MULTI' && !isVirtualSymbol(coin)) return zero;
  const requiredMargin = crossPositionsIn([...positions, ...virtualPositions], coin).reduce(
    (sum, { initialMargin, unrealizedPnl }) =>
      sum.plus(orNaN(initialMargin)).minus(SafeDecimal.min(0, orNaN(unrealizedPnl))),
    released,
  );
  // Debts are negative, and thus increase the shortfall.
  return SafeDecimal.max(0, requiredMargin.minus(free).minus(debts));
};

/** The account after an order is cancelled, which releases its margin. */
const withReleasedMargin = (asset: CustomAsset, coin: string, released: SafeDecimal): CustomAsset => {
  const balance = asset.balanceMap[coin];
  if (!balance) return asset;
  const isEmpty = !(Number(balance.available) > 0);
  // After a loss nothing is available. The released margin covers the shortfall first.
  const shortfall = isEmpty ? shortfallOf(asset, balance, released) : 0;
  const available = SafeDecimal.max(0, released.plus(balance.available).minus(shortfall)).toFixed();
  return { ...asset, balanceMap: { ...asset.balanceMap, [coin]: { ...balance, available } } };
};

/**
 * The terms as if an open limit order was cancelled, which has reserved its margin and the taker fee. Used to calculate with this
 * order itself: if it is filled or replaced by an edited one, it needs the reserved amount.
 */
export const termsWithoutOrder = (order: PricedOrder, terms: TradeTerms): TradeTerms => {
  const { asset, settings, fee } = terms;
  // The fee is charged on the order's value, which is margin × leverage.
  const released = orderFigures(order, terms).margin.times(
    new SafeDecimal(fee.taker).times(settings.leverage).plus(1),
  );
  return { ...terms, asset: withReleasedMargin(asset, order.symbol.quote, released) };
};
