import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { createLiveValue } from '@/base/store/liveValue';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { feeIn } from '@/bot/read/CustomOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reliesOnNothing } from '@/change/basis';
import { CancelledSince, change } from '@/change/change';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { TradeProgressState } from '@/market/meme/TradeProgressState';
import { defineRecord, id, numberOf, recordsOf } from '@/network/answer/fields';
import { formatNumber } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { StorageUtils } from '@/network/store/StorageUtils';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { partFillText } from '@/order/submit/partFillText';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { createSpotOrder, findSpotOrder } from '@/spot/orders/spotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';

/** Where the sale that follows a purchase has come to. */
export interface LaterSale {
  symbol: ExchangeSymbol;
  /** The purchase. */
  orderId: string;
  state: TradeProgressState;
}

const sales = createLiveValue<readonly LaterSale[]>([]);
export const useLaterSales = sales.use;
userChange$.subscribe(() => sales.set([]));

const storedAs = (userId = '') => `meme/sales/${userId}`;
const readStored = defineRecord({ symbol: id(), orderId: id('orderId') });

/** The app may be closed before a purchase has filled: its user still counts on the sale. */
const keep = (next: readonly LaterSale[]) => {
  sales.set(next);
  const stored = next.map(({ symbol, orderId }) => ({ symbol: symbol.symbol, orderId }));
  StorageUtils.setObject(storedAs(accountInfo.read().userId), stored);
};
const place = (sale: LaterSale) =>
  keep([sale, ...sales.get().filter(({ orderId }) => orderId !== sale.orderId)]);
export const forgetSale = (gone: string) => keep(sales.get().filter(({ orderId }) => orderId !== gone));

/** Shows what an earlier run of the app has left: only its user knows whether that is still meant. */
export const restoreSales = (userId: string) => {
  const known = new Set(sales.get().map(({ orderId }) => orderId));
  const left = recordsOf(StorageUtils.getObject<unknown>(storedAs(userId)))
    .map(readStored)
    .flatMap(({ symbol: name, orderId }): LaterSale[] => {
      const symbol = SymbolDataProvider.getSymbol(name);
      return symbol && !known.has(orderId) ? [{ symbol, orderId, state: TradeProgressState.SELL_ERROR }] : [];
    });
  if (left.length) sales.set([...sales.get(), ...left]);
};

/** What a purchase has brought, and twice what each coin has cost. Fees may have been taken from the coins. */
export const saleOf = (
  { amount: decimals, precision }: Pick<ExchangeSymbol, 'amount' | 'precision'>,
  { base, exchangeCustomOrder: bought }: Pick<ExchangeOrder, 'base' | 'exchangeCustomOrder'>,
): { amount: string; price: string } | undefined => {
  if (!bought || !(bought.filled_amount > 0) || !(bought.avgDealPrice > 0)) return undefined;
  // One that nobody tells may have been taken from the dollars: the exchange sells nothing that isn't there.
  const fee = numberOf(feeIn(base, bought));
  const amount = new SafeDecimal(bought.filled_amount)
    .minus(fee)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  return {
    amount: amount.toFixed(),
    price: new SafeDecimal(bought.avgDealPrice)
      .times(2)
      .toDecimalPlaces(precision, SafeDecimal.ROUND_UP)
      .toFixed(),
  };
};

/** So many coins, at so much each. */
export const onSaleText = (
  { amount: decimals, precision, baseDisplay, quoteDisplay }: ExchangeSymbol,
  { amount, price }: { amount?: Numeric; price?: Numeric },
) => {
  const { locale } = localeData.read();
  return $st('meme_sale_placed', {
    amount: `${formatNumber(amount, locale, { precision: decimals })} ${baseDisplay}`,
    price: `${formatNumber(price, locale, { precision })} ${quoteDisplay}`,
  });
};

/**
 * Puts on sale what a purchase has brought, at twice its price. It can be called again after a failure: the sale of one
 * purchase is never placed twice. `spending`: the amount to spend, to report a purchase that was filled in part.
 */
export const sellLater = async (
  symbol: ExchangeSymbol,
  orderId: string,
  spending?: string,
): Promise<void> => {
  const turn = getSessionNumber();
  const tell = (state: TradeProgressState) => {
    // The next user has nothing to do with it.
    if (turn === getSessionNumber()) place({ symbol, orderId, state });
  };
  tell(TradeProgressState.CHECK_ORDER_POLLING);
  const order = await waitUntilFilled(symbol.symbol, orderId);
  const sale = order && saleOf(symbol, order);
  if (!sale) return tell(TradeProgressState.CHECK_ORDER_ERROR);
  if (turn !== getSessionNumber()) return undefined;
  const bought = order.exchangeCustomOrder;
  const partFill =
    spending && bought ? partFillText({ symbol, side: 'BUY', amount: spending }, bought) : undefined;
  const onSale = onSaleText(symbol, sale);
  tell(TradeProgressState.CREATE_SELL_ORDER);
  const lockKey = `meme/sale/${orderId}`;
  const end = await change({
    lockKey,
    what: 'spot.sellLater',
    choice: { symbol, ...sale },
    basis: reliesOnNothing('sells what the purchase brought, which was just loaded'),
    dedupeBy: () => orderId,
    steps: async (chosen, tools) => {
      const selling = { ...chosen, side: 'SELL', orderType: 'LIMIT', curPrice: chosen.price } as const;
      // An earlier run of the app may have placed it.
      const purchase = { id: lockKey, since: order.timestamp };
      const placed = await firstValueFrom(findSpotOrder(selling, purchase));
      if (placed && !(placed instanceof CancelledSince)) return placed;
      return sendOrder(tools, {
        lockKey,
        request: (once, txnID) => createSpotOrder(selling, once, txnID),
        look: (sent) => findSpotOrder(selling, sent),
      });
    },
    tell: reportOrderOutcome(partFill ? { title: onSale, content: partFill } : onSale),
  });
  void refreshSpotOrders();
  if (end.end !== 'accepted') return tell(TradeProgressState.SELL_ERROR);
  // From here on it is an open order like any other.
  forgetSale(orderId);
};
