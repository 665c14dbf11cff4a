import { firstValueFrom } from 'rxjs';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import {
  crossPositionsIn,
  type CustomAsset,
  type FuturesBalance,
  isVirtualSymbol,
} from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import type { CustomFuturesOrder } from '@/futures/orders/customOrders';
import { DEFAULT_FEE_RATE, feeRateQuery } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { tradeError } from '@/order/errors/tradeErrors';
import type { WithoutUnknowns } from '@/order/terms';
import { fillForm } from './fillForm';
import { verifyFuturesOrder } from './verifyFuturesOrder';

/**
 * Shortfall of a coin's balance against the margin of its positions and of the old order (`released`). In multi-asset mode, coins
 * share their margin, so the shortfall counts as 0. Only the demo currency remains separate.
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

/** The account after the old order is cancelled, which releases its margin. */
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
 * Throws an error if the limit order that will replace an existing one is invalid, such as one with too little margin. Must run
 * before the old order is cancelled.
 */
export const checkReplacement = async (
  { side, type, position_side, price: oldPrice, qty, filled }: WithoutUnknowns<CustomFuturesOrder>,
  replacement: { price: string; amount: string },
  symbol: ExchangeSymbol,
) => {
  // Closing orders need no margin.
  if (CalculateUtils.isClosePosition(side, position_side)) return;
  const [settings, tiers, fee, curPrice] = await Promise.all([
    queries.fetch({ ...symbolSettingsOf(symbol.symbol), staleTime: 0 }),
    queries.fetch(leverageTiersOf(symbol.symbol)),
    queries.fetch(feeRateQuery(symbol.symbol)).catch(() => DEFAULT_FEE_RATE),
    firstValueFrom(queryPrice(symbol)),
    // Updates `customAssets`, which is read below.
    refetchAccount(),
  ]);
  const asset = customAssets.read();
  if (!asset) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  /** Calculates an order. `released`: margin that becomes available by cancelling the old one. */
  const fill = (order: typeof replacement, released = new SafeDecimal(0)) =>
    fillForm(
      { ...order, symbol, side, orderType: type, investSide: 'base' },
      // Pending limit orders can be checked without a current price.
      { curPrice: curPrice ?? replacement.price },
      { asset: withReleasedMargin(asset, symbol.quote, released), settings, tiers, fee },
    );
  const remainingQuantity = new SafeDecimal(qty).minus(filled).toFixed();
  const margin =
    fill({ price: oldPrice ?? '', amount: remainingQuantity }).figures?.margin ?? new SafeDecimal(0);
  // The old order has reserved its margin and the taker fee on its value, which is margin × leverage.
  const released = margin.times(new SafeDecimal(fee.taker).times(settings.leverage).plus(1));
  verifyFuturesOrder({ ...fill(replacement, released).form, filled });
};
