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
import { DEFAULT_FEE_RATE, feeRateQuestion } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { tradeError } from '@/order/errors/tradeErrors';
import type { WithoutUnknowns } from '@/order/terms';
import { fillForm } from './fillForm';
import { verifyFuturesOrder } from './verifyFuturesOrder';

/** What a coin has less than its positions and an order hold. Where coins pay together, no coin tells it alone. */
const missingFor = (
  { assets_margin_mode, positions, virtualPositions }: CustomAsset,
  { coin, free, debts }: FuturesBalance,
  freed: SafeDecimal,
) => {
  const none = new SafeDecimal(0);
  if (assets_margin_mode === 'MULTI' && !isVirtualSymbol(coin)) return none;
  const held = crossPositionsIn([...positions, ...virtualPositions], coin).reduce(
    (sum, { initialMargin, unrealizedPnl }) =>
      sum.plus(orNaN(initialMargin)).minus(SafeDecimal.min(0, orNaN(unrealizedPnl))),
    freed,
  );
  return SafeDecimal.max(0, held.minus(free).minus(debts));
};

const withFree = (asset: CustomAsset, coin: string, freed: SafeDecimal): CustomAsset => {
  const balance = asset.balanceMap[coin];
  if (!balance) return asset;
  const isEmpty = !(Number(balance.available) > 0);
  // After a loss nothing is available, and what an order gives back fills that hole first.
  const missing = isEmpty ? missingFor(asset, balance, freed) : 0;
  const available = SafeDecimal.max(0, freed.plus(balance.available).minus(missing)).toFixed();
  return { ...asset, balanceMap: { ...asset.balanceMap, [coin]: { ...balance, available } } };
};

/**
 * Throws what speaks against a limit order that is to take the place of another one, such as too little money: once
 * the old one has gone, it would be too late to find out.
 */
export const checkReplacement = async (
  { side, type, position_side, price: oldPrice, qty, filled }: WithoutUnknowns<CustomFuturesOrder>,
  wanted: { price: string; amount: string },
  symbol: ExchangeSymbol,
) => {
  // What only closes needs no money.
  if (CalculateUtils.isClosePosition(side, position_side)) return;
  const [settings, tiers, fee, curPrice] = await Promise.all([
    queries.fetch({ ...symbolSettingsOf(symbol.symbol), freshFor: 0 }),
    queries.fetch(leverageTiersOf(symbol.symbol)),
    queries.fetch(feeRateQuestion(symbol.symbol)).catch(() => DEFAULT_FEE_RATE),
    firstValueFrom(queryPrice(symbol)),
    refetchAccount(),
  ]);
  const asset = customAssets.read();
  if (!asset) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  const fill = (order: typeof wanted, freed = new SafeDecimal(0)) =>
    fillForm(
      { ...order, symbol, side, orderType: type, investSide: 'base' },
      // What waits at a price of its own needs no other.
      { curPrice: curPrice ?? wanted.price },
      { asset: withFree(asset, symbol.quote, freed), settings, tiers, fee },
    );
  const rest = new SafeDecimal(qty).minus(filled).toFixed();
  const margin = fill({ price: oldPrice ?? '', amount: rest }).figures?.margin ?? new SafeDecimal(0);
  const freed = margin.times(new SafeDecimal(fee.taker).times(settings.leverage).plus(1));
  verifyFuturesOrder(fill(wanted, freed).form);
};
