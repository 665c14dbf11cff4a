import { firstValueFrom } from 'rxjs';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import type { CustomFuturesOrder } from '@/futures/orders/customOrders';
import { DEFAULT_FEE_RATE, feeRateQuery } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { tradeError } from '@/order/errors/tradeErrors';
import type { WithoutUnknowns } from '@/order/terms';
import { calculateForm } from './calculateForm';
import { termsWithoutOrder } from './termsWithoutOrder';
import { verifyFuturesOrder } from './verifyFuturesOrder';

/**
 * Throws an error if the limit order that will replace an existing one is invalid, such as one with too little margin. Must run
 * before the old order is cancelled. `replacement.amount` excludes the filled part of the old order.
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
  const oldOrder = {
    symbol,
    side,
    orderType: type,
    feeType: 'maker',
    quantity: new SafeDecimal(qty).minus(filled),
    tradePrice: new SafeDecimal(oldPrice ?? 0),
  } as const;
  const { form } = calculateForm(
    { ...replacement, symbol, side, orderType: type, investSide: 'base' },
    // Pending limit orders can be checked without a current price.
    { curPrice: curPrice ?? replacement.price },
    termsWithoutOrder(oldOrder, { asset, settings, tiers, fee }),
  );
  // `filled` is only for error messages: users enter the whole amount, so these include the filled part.
  verifyFuturesOrder({ ...form, filled });
};
