import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Reloads all visible data about cards and balances. Hidden data is reloaded when it is next shown. */
export const refreshCards = async (): Promise<void> => {
  RefreshBalancesFull();
  // `restart` is the `refresh` for paged lists.
  await Promise.all([queries.refresh(['payCard']), queries.restart(['payCardPages'])]);
};
