import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Reads anew what is shown of cards and of all that the user holds; what isn't shown, when it is next wanted. */
export const refreshCards = async (): Promise<void> => {
  RefreshBalancesFull();
  await Promise.all([queries.refresh(['payCard']), queries.restart(['payCardPages'])]);
};
