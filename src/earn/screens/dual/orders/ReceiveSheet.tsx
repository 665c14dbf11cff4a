/*
 * Groups the collectable payouts by kind and collects them all with one button. The groups are
 * computed from the running entries, except during collecting, when a snapshot taken at the tap is
 * shown. The busy state under `collectLockKey` tells the two cases apart.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { collectDual, collectLockKey, receiveKindOf, receiveKinds } from '@/earn/dual/orders/collectDual';
import { getDualOrderConvertInfo } from '@/earn/dual/orders/orderInfo';
import { collectableOrders, runningEntries } from '@/earn/dual/orders/runningEntries';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** By coin of the payout: the base or quote coin (`CURRENCY`) after a conversion, else the invested coin (`UNCONVERTED`). */
const titles = {
  BASE: 'dual_received_base',
  CURRENCY: 'dual_received_currency',
  UNCONVERTED: 'dual_received_unconverted',
  UNKNOWN: 'dual_order_pays',
} as const;

/** Lists the payouts of ended investments, and collects all of them. */
export default function ReceiveSheet({ onDone }: { onDone: () => void }) {
  const { st, num, amountText, title } = useDualTexts();
  const style = useStyle(styles);
  const isBusy = useBusy(collectLockKey);
  const list = useQuery(runningEntries);
  // Undefined until the first tap, and not cleared afterwards. That is why `isBusy` is checked as
  // well: after a failed attempt the sheet goes back to the current list instead of the old
  // snapshot.
  const [collectedOrders, setCollectedOrders] = useState<ReturnType<typeof collectableOrders>>();
  // Orders leave the list one after the other while they are collected, but stay in the sheet until it closes.
  const collectable = isBusy && collectedOrders ? collectedOrders : collectableOrders(list.data);
  // Going through `receiveKinds` keeps the headings in a fixed order, whatever the order of the
  // entries. Kinds without orders are dropped: three orders of two kinds give two groups.
  const groups = receiveKinds
    .map((kind) => ({ kind, orders: collectable?.filter((order) => receiveKindOf(order) === kind) ?? [] }))
    .filter(({ orders }) => orders.length);
  const collect = async () => {
    // Set before the await, so the snapshot holds the same orders that are passed to
    // `collectDual`.
    setCollectedOrders(collectable);
    const { status } = await collectDual(collectable ?? []);
    // A rejection keeps the sheet open, so the user can try again. Any other status closes it.
    if (status !== 'rejected') onDone();
  };
  // `rows` stays undefined until the entries are there. `groups` alone would already be an empty
  // array then, and loading would look the same as having no payouts.
  return (
    <SheetFrame
      title={st('dual_order_ready')}
      onClose={onDone}
      actions={[
        {
          text: st('dual_collect_all'),
          loading: isBusy,
          disabled: !collectable?.length,
          onPress: () => void collect(),
        },
      ]}
    >
      <PagedRows rows={collectable && groups} list={list} emptyState={st('dual_running_none')}>
        {({ kind, orders }) => (
          <View key={kind} style={style.group}>
            <Text role="heading" style={style.title}>
              {st(titles[kind])}
            </Text>
            {orders.map((order) => {
              // Amount and coin are read together from the conversion info, because a converted
              // payout isn't in the invested coin.
              const { realCount, coin } = getDualOrderConvertInfo(order, num);
              return (
                <View key={order.client_dual_id} style={style.row}>
                  <Text style={style.name}>{title(order)}</Text>
                  <Text style={style.amount}>{amountText(realCount, coin)}</Text>
                </View>
              );
            })}
          </View>
        )}
      </PagedRows>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  group: { gap: 8, paddingBottom: 20 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  row: { flexDirection: 'row', gap: 16 },
  name: { flex: 1, ...font.body, color: t.secondary },
  amount: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
