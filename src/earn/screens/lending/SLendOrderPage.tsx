import { type ReactElement, useEffect } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { pagedList } from '@/component/list/pagedList';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { showErrorToast } from '@/component/toast/toast';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { pageSize } from '../../requests/olderService';
import { useQuerySLendOrderStatus, useSLendOrderList } from '../../lending/loanOrders';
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
  const { bottom } = useSafeAreaInsets();
  const list = useSLendOrderList(orderStatus);
  const orders = useQuerySLendOrderStatus(list.data?.flatMap((page) => page.orders) ?? []);
  const { refreshState, refresh, loadMore } = pagedList(list, list.data && orders.length);
  const failure = list.isRefetchError ? list.error : undefined;
  useEffect(() => {
    if (failure) showErrorToast(failure);
  }, [failure]);
  // A single page is seen to its end anyway.
  const isShort = refreshState === RefreshState.NoMoreData && orders.length <= pageSize;
  return (
    <RefreshFlatList
      data={orders}
      keyExtractor={({ order_id }) => order_id}
      renderItem={({ item }) => (
        <View style={style.card}>
          <SLendOrderCard order={item} />
        </View>
      )}
      refreshState={isShort ? RefreshState.Idle : refreshState}
      onHeaderRefresh={() => void refresh()}
      onFooterRefresh={loadMore}
      ListHeaderComponent={header}
      contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}
      {...(refreshState === RefreshState.EmptyData && {
        ListEmptyComponent: (
          <EmptyComponent
            text={st(orderStatus === 'running' ? 'structured_lend_none' : 'structured_lend_none_past')}
            style={style.empty}
          />
        ),
      })}
    />
  );
};

const styles = createStyles(() => ({
  content: { paddingHorizontal: 16 },
  card: { paddingBottom: 12 },
  empty: { paddingVertical: 64 },
}));
