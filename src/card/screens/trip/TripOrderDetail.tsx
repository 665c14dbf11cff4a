/*
 * Loads a single trip order by the id from the route and shows its cashback, the data of the
 * booking and the steps to the payout. The page reads the id, `OrderLoader` runs the query within
 * `SignedInOnly`, and `Order` is only rendered with a loaded order. It can therefore use the
 * order's fields without a loading state of its own.
 */
import { Text, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { hasNoCashback, type TripOrder } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import { useCardFigures } from '@/card/useCardFigures';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { Page } from '@/component/page/Page';
import { ParamsList } from '@/component/row/ParamsList';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { CashBackSteps } from './CashBackSteps';
import { useTripTexts } from './tripTexts';

const Order = ({ order }: { order: TripOrder }) => {
  const st = useStr();
  // Needed besides the styles, as the colors of the icon depend on the status of the order.
  const theme = useTheme();
  const style = useStyle(styles);
  const figures = useCardFigures();
  const { year_minute } = useDateFormatter();
  // `amount` is the cashback, not the price of the trip.
  const { icon: Icon, category, status, amount } = useTripTexts(order);
  // Switches the background and the icon's color together, so that the icon stands out from the
  // green.
  const isCashbackPaid = order.status === 'PAID';
  // The hint on the payout appears under the same conditions as the payout step in
  // `CashBackSteps`: not for a cancelled order, and not for one without cashback. Both places have
  // to be changed together, or the hint would explain a step that isn't there.
  return (
    <View style={style.page}>
      <View style={style.header}>
        <View style={[style.icon, isCashbackPaid && { backgroundColor: theme.green }]}>
          <Icon size={36} strokeWidth={1.5} color={isCashbackPaid ? theme.whiteFont : theme.accent} />
        </View>
        <Text style={style.amount}>{amount}</Text>
        <Text style={style.status}>{status}</Text>
      </View>
      <View style={style.line} />
      <ParamsList
        omitEmpty
        data={[
          { title: st('card_trip_what'), value: order.title },
          { title: st('word_type'), value: category },
          {
            title: st('card_trip_price'),
            value: figures.formatAmount(order.order_amount, order.order_currency),
          },
          { title: st('card_trip_date'), value: year_minute(order.create_at) },
          { title: st('word_number'), value: order.order_id },
        ]}
      />
      {order.status !== 'CANCELLED' && !hasNoCashback(order) && (
        <View style={style.cashbackHint}>
          <DottedUnderlineText
            value={st('card_trip_paid_how')}
            tip={st('card_trip_paid_how_text')}
            textStyle={style.cashbackHintText}
          />
        </View>
      )}
      <CashBackSteps order={order} />
    </View>
  );
};

/**
 * A component of its own, so that the query's hook runs below `SignedInOnly` and not in the page,
 * which is rendered for guests, too.
 */
const OrderLoader = ({ order_id }: { order_id: string }) => {
  const query = useQuery(payCardApi.getTripOrder(order_id));
  const { data } = query;
  // Data comes first: once there is an order, it is shown whatever else the query reports. Loading
  // and errors only fill the page without one.
  return data ? <Order order={data} /> : <PageLoadingOrError query={query} />;
};

/** Details of a booked trip, and the state of its cashback. */
export default function TripOrderDetail() {
  const st = useStr();
  // The fallbacks keep the destructuring from failing without params and give `OrderLoader` a
  // string in that case, too.
  const { order_id = '' } = useParams('TripOrderDetail') ?? {};
  return (
    <Page title={st('card_trip_order')}>
      <SignedInOnly>
        <OrderLoader order_id={order_id} />
      </SignedInOnly>
    </Page>
  );
}

/**
 * The icon's radius of 40 is half of its size, which makes it a circle. Its green background for a
 * paid cashback is added in `Order` and replaces `t.fill`.
 */
const styles = createStyles((t) => ({
  page: { gap: 16, paddingHorizontal: 16, paddingTop: 16 },
  header: { alignItems: 'center', gap: 4 },
  icon: {
    width: 80,
    height: 80,
    marginBottom: 12,
    borderRadius: 40,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  amount: { ...font.figure, fontWeight: '600', textAlign: 'center', color: t.accent },
  status: { ...font.large, fontWeight: '500', textAlign: 'center', color: t.secondary },
  line: { height: 1, backgroundColor: t.divider },
  cashbackHint: {
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  cashbackHintText: { ...font.body, color: t.accentSub },
}));
