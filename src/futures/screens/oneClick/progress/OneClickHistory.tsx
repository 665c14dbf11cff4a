/*
 * Lists ended one-click positions page by page, each as a card with a button for its details.
 * `usePagedList` loads the pages through `OneClickAPI`, and status changes of orders refresh them.
 * `endStateOf` tells the listener which changes matter: the last part of its text goes from `true`
 * to `false` when settling ends, even if the status stays the same. It is also `false` if the
 * order data isn't a record.
 */
import { map } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { useListenOrderStatusChange } from '@/futures/oneClick/orderStatusChanges';
import { EndedPosition } from '@/futures/screens/oneClick/detail/EndedPosition';
import type { Data } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';

const showDetails = (orderId: string) => {
  navigate('SimpleFutureDetail', { orderId });
  getTradeDependencyInstance().report('lite_historical_detail_clicked');
};

/** Changes when a position ends, and again when its values are final. */
const endStateOf = ({ hm_order_id, status, hm_order_data }: Data) =>
  [hm_order_id, status, isRecord(hm_order_data) && hm_order_data.is_settling].join();

/** Ended one-click positions. */
export const OneClickHistory = () => {
  const st = useStr();
  const list = usePagedList({
    key: ['oneClickHistory'],
    // Renames `orders` to `rows` for the paged list and passes on `next`, the token for the page
    // after this one.
    queryFn: (token) =>
      OneClickAPI.getEndedOrders(token).pipe(map(({ orders, next }) => ({ rows: orders, next }))),
  });
  // `{}`: orders of all pairs, in all states.
  useListenOrderStatusChange({}, list.refresh, endStateOf);
  return (
    <PagedRows showsListEnd pages={list} emptyState={st('future_no_data')}>
      {(order) => (
        <EndedPosition
          key={order.hm_order_id}
          order={order}
          actions={[{ text: st('detail_short'), onPress: () => showDetails(order.hm_order_id) }]}
        />
      )}
    </PagedRows>
  );
};
