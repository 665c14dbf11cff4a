/*
 * Watches the running entries and appears as a card once at least one payout can be collected. Its
 * button opens the sheet that lists and collects them, whose code is imported only at the tap.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { collectableOrders, pollIntervalOfEntries, runningEntries } from '@/earn/dual/orders/runningEntries';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** Notice that payouts can be collected, with a button that lists them. */
export const DualUnpaidInfoCard = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const { data } = useQuery({ ...runningEntries, refetchInterval: pollIntervalOfEntries });
  // An undefined result and an empty list both end here, as `!undefined` and `!0` are true. With
  // two orders, `!2` is false and the card is drawn. Returning null also leaves no empty gap in
  // the parent's layout.
  if (!collectableOrders(data)?.length) return null;
  return (
    <View style={style.card}>
      <Text style={style.title}>{st('dual_order_ready')}</Text>
      <VButton
        type={VButtonType.primary}
        text={st('dual_collect')}
        onPress={() => openLazySheet(() => import('./ReceiveSheet'), {})}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  title: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
}));
