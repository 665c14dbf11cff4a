import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { useTransactions } from '@/earn/records/transactions';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { RecordRow } from './RecordRow';

/** The user's investments in a product, and redemptions. */
export const Transactions = ({ tag, product }: ProductProps) => {
  const st = useStr();
  return (
    <View style={styles.list}>
      <PagedRows pages={useTransactions(tag, product.product_id)} emptyState={st('earn_records_none')}>
        {(record) => (
          <View key={record.id} style={styles.row}>
            <RecordRow tag={tag} record={record} />
          </View>
        )}
      </PagedRows>
    </View>
  );
};

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16 },
  // Rows have their own margins, unlike the notices and buttons of `PagedRows`, which need the padding.
  row: { marginHorizontal: -16 },
});
