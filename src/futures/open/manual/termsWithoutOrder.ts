import {
  crossPositionsIn,
  type CustomAsset,
  type FuturesBalance,
  isVirtualSymbol,
} from '@/futures/account/customAsset';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { orderFigures } from './orderFigures';
import type { PricedOrder, TradeTerms } from './orderTerms';

/** What the margin and the losses of a coin's cross positions leave of its balance. Negative if they exceed it. */
const balanceBesidePositions = (
  { positions, virtualPositions }: CustomAsset,
  { coin, free, debts }: FuturesBalance,
) => {
  const requiredMargin = crossPositionsIn([...positions, ...virtualPositions], coin).reduce(
    (sum, { initialMargin, unrealizedPnl }) =>
      sum.plus(orNaN(initialMargin)).minus(SafeDecimal.min(0, orNaN(unrealizedPnl))),
    new SafeDecimal(0),
  );
  // Debts are negative.
  return new SafeDecimal(free).plus(debts).minus(requiredMargin);
};

/** How much of the margin that a cancelled order releases is available for new orders. */
const availablePartOf = (released: SafeDecimal, asset: CustomAsset, balance: FuturesBalance) => {
  if (Number(balance.available) > 0) return released;
  // In multi-asset mode, coins share their margin. Only the demo currency remains separate.
  if (asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(balance.coin)) return released;
  // If nothing is available, positions may need a part of the released margin to cover their losses.
  return SafeDecimal.min(released, balanceBesidePositions(asset, balance));
};

/** The account after an order is cancelled, which releases its margin. */
const withReleasedMargin = (asset: CustomAsset, coin: string, released: SafeDecimal): CustomAsset => {
  const balance = asset.balanceMap[coin];
  if (!balance) return asset;
  const available = availablePartOf(released, asset, balance).plus(balance.available);
  const newBalance = { ...balance, available: SafeDecimal.max(0, available).toFixed() };
  return { ...asset, balanceMap: { ...asset.balanceMap, [coin]: newBalance } };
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
