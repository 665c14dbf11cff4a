import { accountInfo } from '@/account/state/accountInfo';
import { createLiveValue } from '@/base/store/liveValue';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { TradeProgressState } from '@/market/meme/TradeProgressState';
import { defineRecord, id, toRecordList } from '@/network/answer/fields';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

/** A sale that `sellLater` still has to place, after a purchase with the option to sell the coins at twice their price. */
export interface PendingSale {
  symbol: ExchangeSymbol;
  /** Id of the purchase. */
  orderId: string;
  state: TradeProgressState;
}

const sales = createLiveValue<readonly PendingSale[]>([]);
export const usePendingSales = sales.use;
userChange$.subscribe(() => sales.set([]));

const storageKeyOf = (userId = '') => `meme/sales/${userId}`;
// `orderId` is stored under this name, not in snake case like the fields of responses.
const parseStoredSale = defineRecord({ symbol: id(), orderId: id('orderId') });

const readStoredSales = (userId?: string) =>
  toRecordList(StorageUtils.getObject<unknown>(storageKeyOf(userId))).map(parseStoredSale);

/**
 * Adds, updates or removes the sale of a purchase, in the list and in its stored copy. After a restart, `sellLaterFollowUp` can
 * continue one sale before `restorePendingSales` has read the others, so these stay stored.
 */
export const replaceSale = (purchaseId: string, sale?: PendingSale) => {
  const isOther = ({ orderId }: { orderId: string }) => orderId !== purchaseId;
  sales.set([...(sale ? [sale] : []), ...sales.get().filter(isOther)]);
  const { userId } = accountInfo.read();
  StorageUtils.setObject(storageKeyOf(userId), [
    ...(sale ? [{ symbol: sale.symbol.symbol, orderId: purchaseId }] : []),
    ...readStoredSales(userId).filter(isOther),
  ]);
};
export const removePendingSale = (purchaseId: string) => replaceSale(purchaseId);

/**
 * Lists sales that were interrupted by a restart as failed, so that the user can try again. Leaves out those that
 * `sellLaterFollowUp` has already continued.
 */
export const restorePendingSales = (userId: string) => {
  const knownIds = new Set(sales.get().map(({ orderId }) => orderId));
  const interrupted = readStoredSales(userId).flatMap(({ symbol: name, orderId }): PendingSale[] => {
    const symbol = SymbolDataProvider.getSymbol(name);
    return symbol && !knownIds.has(orderId)
      ? [{ symbol, orderId, state: TradeProgressState.SELL_ERROR }]
      : [];
  });
  if (interrupted.length) sales.set([...sales.get(), ...interrupted]);
};
