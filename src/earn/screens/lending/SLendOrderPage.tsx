import type { ReactElement } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { useQuerySLendOrderStatus, useSLendOrderList } from '@/earn/lending/loanOrders';
import { SLendOrderCard } from './SLendOrderCard';

interface Props {
  orderStatus: 'running' | 'history';
  /** Stands above the orders and scrolls with them. */
  header?: ReactElement;
}

/** The user's loans, those that run or those that are over. */
export const SLendOrderPage = ({ orderStatus, header }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const list = useSLendOrderList(orderStatus);
  const orders = useQuerySLendOrderStatus(list.listData ?? []);
  return (
    <PagedList
      list={{ ...list, listData: list.listData && orders }}
      keyExtractor={({ order_id }) => order_id}
      renderItem={({ item }) => (
        <View style={style.card}>
          <SLendOrderCard order={item} />
        </View>
      )}
      header={header}
      none={st(orderStatus === 'running' ? 'structured_lend_none' : 'structured_lend_none_past')}
    />
  );
};

const styles = createStyles(() => ({
  card: { paddingHorizontal: 16, paddingBottom: 12 },
}));
