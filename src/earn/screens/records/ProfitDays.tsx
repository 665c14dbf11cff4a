/*
 * Lists the days on which a product made a profit, page by page, and gives each row what it needs
 * to open the day's hours.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { useProfitDays } from '@/earn/records/profitDays';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { ProfitIssueGroupHistoryListItem } from './ProfitIssueGroupHistoryListItem';

/** Daily profits of a product. */
export const ProfitDays = ({ tag, product }: ProductProps) => {
  const st = useStr();
  // Serves both the request and the rows, so a tap opens the same product that the days were
  // loaded for.
  const subject = { tag, productId: product.product_id };
  return (
    <View style={{ paddingHorizontal: 16 }}>
      <PagedRows pages={useProfitDays(subject)} emptyState={st('earn_records_no_profit')}>
        {(day) => (
          <ProfitIssueGroupHistoryListItem key={day.time} subject={subject} coin={product.coin} day={day} />
        )}
      </PagedRows>
    </View>
  );
};
