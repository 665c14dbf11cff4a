/*
 * Presents card orders as deposit records, so that `useDWData` can merge them with the other
 * deposits and sort them by time. The query loads the pages of orders and converts each order, and
 * it is enabled only while both the caller and the page's focus allow it.
 */
import { map } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { pagesUntil } from '@/network/query/pagesUntil';
import { useQuery } from '@/network/query/useQuery';
import { type CardOrder, cardOrderPage, type CardOrderStatus } from '@/wallet/cardPurchase/cardService';
import { DWRecordStatus, type WalletTransaction } from './transaction';
import { offChainDeposit } from './useUsageRewardHistories';

const statuses: Record<CardOrderStatus | 'unknown', DWRecordStatus> = {
  init: DWRecordStatus.processing,
  pending: DWRecordStatus.processing,
  success: DWRecordStatus.complete,
  abnormal: DWRecordStatus.failed,
  timeout: DWRecordStatus.failed,
  unknown: DWRecordStatus.processing,
};

type PurchaseRecord = WalletTransaction & { purchase: CardOrder };

/**
 * The prefix keeps order ids apart from those of other records in the merged list. An order
 * without a coin amount gets the text "NaN", not a zero that would read as a real amount.
 */
const toPurchaseRecord = (purchase: CardOrder): PurchaseRecord => ({
  ...offChainDeposit,
  id: `purchase/${purchase.id}`,
  currency: purchase.coin ?? '',
  timestamp: purchase.time,
  amount: purchase.coinAmount ?? 'NaN',
  status: statuses[purchase.status],
  statusInner: purchase.status,
  purchase,
});

const purchases = {
  key: ['card', 'orders', 'history'],
  queryFn: () => pagesUntil(cardOrderPage).pipe(map((orders) => orders.map(toPurchaseRecord))),
};

/** Coins bought by card, as deposits. */
export const useCardPurchaseHistories = (enabled = true) => {
  const isFocused = usePageFocused();
  const { data, isLoading, error, refetch } = useQuery({ ...purchases, enabled: enabled && isFocused });
  return { records: data, isLoading, error, refetch };
};
