import type { RecordTab } from '@/earn/screens/product/ProductPageConfig';
import { ProfitDays } from './ProfitDays';
import { Transactions } from './Transactions';

/** Default tabs of a product's records. */
export const recordTabs: readonly RecordTab[] = [
  { key: 'profits', title: 'earn_records_profits', Records: ProfitDays },
  { key: 'transactions', title: 'earn_records_transactions', Records: Transactions },
];
