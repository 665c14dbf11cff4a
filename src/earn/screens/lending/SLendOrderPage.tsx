/*
 * Shows the loans of one status as a scrolling list of cards. The orders pass through a second
 * hook that returns them with their current state, and the result replaces `listData` while the
 * other fields of the list reach `PagedList` unchanged.
 */
import type { ReactElement } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { useQuerySLendOrderStatus, useSLendOrderList } from '@/earn/lending/loanOrders';
import type { SLendOrder } from '@/earn/lending/StructuredLendApi';
import { SLendOrderCard } from './SLendOrderCard';

interface Props {
  orderStatus: 'running' | 'history';
  /** Shown above the orders, scrolls with them. Gets `undefined` while they load. */
  header?: (orders?: readonly SLendOrder[]) => ReactElement;
}

/** The user's current loans, or the past ones. */
export const SLendOrderPage = ({ orderStatus, header }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const list = useSLendOrderList(orderStatus);
  // Hooks have to run on every render, so an empty array stands in until the orders are there.
  const ordersWithCurrentState = useQuerySLendOrderStatus(list.listData ?? []);
  // Stays undefined while loading, as the empty array from above would look like a user without
  // loans.
  const orders = list.listData && ordersWithCurrentState;
  return (
    <PagedList
      list={{ ...list, listData: orders }}
      keyExtractor={({ order_id }) => order_id}
      renderItem={({ item }) => (
        <View style={style.card}>
          <SLendOrderCard order={item} />
        </View>
      )}
      header={header?.(orders)}
      emptyState={st(orderStatus === 'running' ? 'structured_lend_none' : 'structured_lend_none_past')}
    />
  );
};

const styles = createStyles(() => ({
  card: { paddingHorizontal: 16, paddingBottom: 12 },
}));
