import {
  availableBalanceIn,
  type CustomAsset,
  type FuturesPosition,
  isVirtualSymbol,
  type QuoteRisk,
} from '@/futures/account/customAsset';
import { MultiIntermediaryEquity } from '@/futures/terms/funds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { PricedOrder } from './orderTerms';

// Cross positions share a balance. This file calculates the part of it that covers the positions of one pair, for
// `calcuLiquidationPrice`. That function adds their profit and subtracts their maintenance margin itself, so both are left out here.

type Positions = readonly FuturesPosition[];

const sum = (amounts: readonly Numeric[]) => SafeDecimal.sum(0, ...amounts);

/** Value of one dollar in the quote coin, if it can be derived from the pair's price. */
const quotePerDollar = (symbol: ExchangeSymbol, price: SafeDecimal): Numeric | undefined => {
  // USDT, which counts as a dollar.
  if (symbol.quote === MultiIntermediaryEquity) return 1;
  // Coin-margined pairs trade dollars, so their price is the value of one.
  return SymbolUtils.isFuturesCMSymbol(symbol) ? price : undefined;
};

/** In multi-asset mode, the equity of the whole account covers all positions, after the maintenance margins of the other pairs. */
const multiAssetBalance = (
  { multi_mode_equity: equity, multi_maint_margin: maintenanceMargin }: QuoteRisk,
  rate: Numeric,
  positions: Positions,
) => {
  // Both totals include the positions of this pair.
  const profit = sum(positions.map(({ unrealizedPnl }) => orNaN(unrealizedPnl)));
  const ownMaintenanceMargin = sum(positions.map(({ maint_margin }) => maint_margin));
  return new SafeDecimal(equity)
    .minus(maintenanceMargin)
    .times(rate)
    .minus(profit)
    .plus(ownMaintenanceMargin);
};

/** Otherwise, the balance of the quote coin covers them, except for the margin that other pairs and open orders use. */
const singleAssetBalance = (asset: CustomAsset, coin: string, positions: Positions) => {
  // The available balance is what is left after the margin and the losses of all positions.
  const margin = sum(positions.map(({ initialMargin }) => orNaN(initialMargin)));
  const losses = sum(
    positions.map(({ unrealizedPnl }) => SafeDecimal.max(0, new SafeDecimal(orNaN(unrealizedPnl)).negated())),
  );
  return sum([availableBalanceIn(asset, coin), margin, losses]);
};

/** Balance that covers the cross positions of a pair, in the quote coin. NaN while unknown. */
export const crossBalance = (
  asset: CustomAsset,
  { symbol, tradePrice }: Pick<PricedOrder, 'symbol' | 'tradePrice'>,
): SafeDecimal => {
  const { positionMap, assets_margin_mode, quoteRisks } = asset;
  const positions = (positionMap[symbol.symbol] ?? []).filter(
    ({ isolated_mode }) => isolated_mode === 'CROSS',
  );
  // The demo currency is never combined with other assets.
  if (isVirtualSymbol(symbol.symbol)) return singleAssetBalance(asset, symbol.quote, positions);
  if (assets_margin_mode === 'unknown') return new SafeDecimal(Number.NaN);
  // In multi-asset mode, the first entry has the values of the whole account.
  const [accountRisk] = quoteRisks;
  const rate = quotePerDollar(symbol, tradePrice);
  return assets_margin_mode === 'MULTI' && accountRisk && rate
    ? multiAssetBalance(accountRisk, rate, positions)
    : singleAssetBalance(asset, symbol.quote, positions);
};
