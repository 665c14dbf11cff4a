/*
 * Lists the user's trip orders, where each row leads to the details of its order. The page itself
 * draws only the header and leaves the list to `Orders` inside `SignedInOnly`, so that the request
 * belongs to the part that depends on the sign-in. A row combines the title and date of the order
 * with the icon, status and cashback that `useTripTexts` derives from it.
 */
import { Text, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { TripOrder } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { PageHeader } from '@/component/page/PageHeader';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useTripTexts } from './tripTexts';

const Row = ({ order }: { order: TripOrder }) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { year_day } = useDateFormatter();
  // `amount` is the cashback, not the price of the trip. The status `PAID` refers to it, too.
  const { icon: Icon, status, amount } = useTripTexts(order);
  // Only the id is handed to the detail page, which loads the order again by itself.
  const { order_id, title, create_at } = order;
  return (
    <TouchableOpacity role="link" onPress={() => navigate('TripOrderDetail', { order_id })} style={style.row}>
      <View style={style.icon}>
        <Icon size={20} strokeWidth={1.75} color={accent} />
      </View>
      <View style={style.texts}>
        <Text numberOfLines={2} style={style.title}>
          {title}
        </Text>
        <Text style={style.text}>{year_day(create_at)}</Text>
      </View>
      <View style={style.end}>
        <Text style={[style.amount, order.status === 'PAID' && style.paid]}>{amount}</Text>
        <Text style={style.text}>{status}</Text>
      </View>
    </TouchableOpacity>
  );
};

const Orders = () => {
  const st = useStr();
  // An empty list offers a way to the introduction of the trips, where they can be booked.
  const none = {
    text: st('future_no_data'),
    buttonText: st('card_trip_see'),
    onPress: () => navigate('PayCardJointlyTrip'),
  };
  // The id has to be unique across all loaded pages of the list, as it identifies the rows.
  return (
    <PagedList
      list={usePagedList(payCardApi.getTripOrders())}
      emptyState={none}
      keyExtractor={({ order_id }) => order_id}
      renderItem={({ item }) => <Row order={item} />}
    />
  );
};

/** The user's trips booked with the travel partner, and their cashback. */
export default function PayCardTripOrders() {
  const st = useStr();
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={st('card_trip_orders')} />
      <SignedInOnly>
        <Orders />
      </SignedInOnly>
    </View>
  );
}

/**
 * The amount can be a whole sentence, as for a flight whose cashback isn't calculated yet. The
 * limit of 45% makes it wrap and leaves the rest of the row to the title. Tabular figures have
 * equal widths, so that dates and amounts line up between the rows.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  row: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  texts: { flex: 1, gap: 2 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { maxWidth: '45%', alignItems: 'flex-end', gap: 2 },
  amount: {
    ...font.body,
    textAlign: 'right',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  paid: { fontWeight: '600', color: t.green },
}));
