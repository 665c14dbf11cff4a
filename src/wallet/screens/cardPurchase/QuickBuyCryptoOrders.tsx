/*
 * Shows the card purchases of the user in several lists, divided by status and loaded page by
 * page. The selected index is the only state: it picks the statuses for the request and is part of
 * the query's key, so the lists don't mix their rows. A tap on an order opens the result page with
 * its id.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { map } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type CardOrder, type CardOrderStatus, getCardOrders } from '@/wallet/cardPurchase/cardService';
import { boughtPrecision, fiatPrecision } from '@/wallet/cardPurchase/purchaseAmount';
import { forSignedIn } from '@/wallet/screens/fiat/forSignedIn';
import { cardName } from './CardChoice';
import { orderStates } from './orderStates';

/**
 * Used for the request and for detecting the last page in `queryFn`, which only works if both use
 * the same number.
 */
const pageSize = 10;
/** Title and statuses of each list. */
const lists = [
  ['quick_buy_crypto_orders_open', ['init', 'pending']],
  ['quick_buy_crypto_orders_done', ['success']],
  // All orders, also failed ones, as their payment may have been charged. Must be last, as other pages link to it.
  ['quick_buy_crypto_orders_all', undefined],
] as const satisfies [string, CardOrderStatus[] | undefined][];

const Order = ({ order }: { order: CardOrder }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  // A purchase can lack its amount or fee, which is then shown as `--` instead of a misleading
  // zero.
  const money = (value: string | undefined) =>
    value === undefined ? '--' : num(value, { precision: fiatPrecision, pad: true, coin: order.fiat });
  // No coins were received.
  const hasFailed = order.status === 'abnormal' || order.status === 'timeout';
  // The heading is the quantity of coins for open and successful orders. For failed and unknown
  // ones it is the payment, as a quantity would suggest that the coins have arrived. A missing
  // quantity is passed on as NaN, not as 0, so that it can't pass for a real result.
  return (
    <TouchableOpacity
      role="button"
      onPress={() => navigate('QuickBuyCryptoResult', { orderId: order.id })}
      style={style.order}
    >
      <View style={style.header}>
        <Text style={style.amount}>
          {hasFailed || order.status === 'unknown'
            ? money(order.amount)
            : num(order.coinAmount ?? Number.NaN, {
                precision: boughtPrecision(order.coin),
                coin: order.coin,
              })}
        </Text>
        <Text style={style.state}>{st(orderStates[order.status].name)}</Text>
      </View>
      <Text style={style.time}>{year_minute(order.time)}</Text>
      {hasFailed && <Text style={style.note}>{st('quick_buy_crypto_result_abnormal_text')}</Text>}
      <ParamsList
        data={[
          {
            title: st('quick_buy_crypto_amount', { currency: order.fiat ?? '--' }),
            value: money(order.amount),
          },
          { title: st('quick_buy_crypto_fee'), value: money(order.fee) },
          { title: st('quick_buy_crypto_card'), value: cardName(order) },
          { title: st('quick_buy_crypto_order_id'), value: order.id },
        ]}
      />
    </TouchableOpacity>
  );
};

const Orders = () => {
  const st = useStr();
  const isActive = usePageActive();
  // Other pages link to the list with all orders, as only that contains failed ones.
  const opensAll = useParams('QuickBuyCryptoOrders')?.list === 'all';
  // The parameter only sets the initial list, as `useState` ignores its argument in later renders.
  // With three lists, `lists.length - 1` is 2, the list with all orders.
  const [index, setIndex] = useState(opensAll ? lists.length - 1 : 0);
  // Falls back to the first list for an index without an entry. The status is undefined for the
  // list with all orders, which then sends no filter.
  const [, status] = lists[index] ?? lists[0];
  // Without `index` in the key, the lists would share their loaded pages, and switching would show
  // the orders of another list.
  const list = usePagedList<CardOrder, number>({
    key: ['card', 'orders', 'list', index],
    // The first call has no page number and so loads page 1. A full page is taken as a sign that
    // more may follow: with 20 orders, pages 1 and 2 contain 10 rows each, so page 3 is requested
    // too, and its empty result ends the list. The statuses are copied, as `as const` makes them
    // readonly.
    queryFn: (page = 1) =>
      getCardOrders({ page, pageSize, status: status && [...status] }).pipe(
        map((rows) => ({ rows, next: rows.length === pageSize ? page + 1 : undefined })),
      ),
    enabled: isActive,
  });
  return (
    <AccountFormPage title={st('quick_buy_crypto_orders')}>
      <SliderBar
        items={lists.map(([title], value) => ({ title: st(title), value }))}
        value={index}
        onSelected={setIndex}
      />
      <PagedRows pages={list} emptyState={st('quick_buy_crypto_no_orders')}>
        {(order) => <Order key={order.id} order={order} />}
      </PagedRows>
    </AccountFormPage>
  );
};

/** Card purchases of the user. */
export default forSignedIn('quick_buy_crypto_orders', Orders);

/**
 * The negative margin of `time` reduces the gap of 12 below the header to 4, which keeps the date
 * close to the amount.
 */
const styles = createStyles((t) => ({
  order: { gap: 12, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  header: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  amount: { ...font.title, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  state: { fontSize: 14, lineHeight: 28, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
  time: { marginTop: -8, ...font.label, color: t.secondary },
}));
