/*
 * Lists the events of one trial fund, page by page, under a row of column titles. The route
 * parameter `requestId` goes from the page to `Events`, which loads the events and hands each to a
 * `TrialUsedDetailItem`. Titles and items share the same column styles, so a change of one
 * column's width applies to both.
 */
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HorizontalDivider } from '@/component/layout/lines';
import { PagedList } from '@/component/list/PagedList';
import { useSymbolName } from '@/futures/screens/components/useSymbolName';
import { TrialEventType } from '@/futures/terms/funds';
import {
  convertTrialSymbolToMapKey,
  type TrialEvent,
  useTrialUsedDetails,
} from '@/futures/trialFund/trialRecords';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { fixedWidthFormat } from '@/network/number/moneyFormat';

/**
 * Event types without an entry here, such as ones the server adds later, are titled 'record_other'
 * by the item below.
 */
const names: Partial<Record<string, PlainMessageId>> = {
  [TrialEventType.DISTRIBUTION]: 'trial_event_granted',
  [TrialEventType.TRADEFEE_DISCOUNT]: 'trial_event_fee',
  [TrialEventType.SETTLEMENT_DISCOUNT]: 'trial_event_loss',
  [TrialEventType.SETTLEFEE_DISCOUNT]: 'trial_event_funding',
};

const TrialUsedDetailItem = ({ event }: { event: TrialEvent }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_day, hour_second } = useDateFormatter();
  // A hook, so it is called for each event, even one that yields no name. An empty result drops
  // the line under the event's title instead of leaving a blank one.
  const symbol = useSymbolName(convertTrialSymbolToMapKey(event.symbol));
  // The format is derived from the amount itself, so the event's amount and the remaining amount
  // below it each get their own.
  const formatAmount = (amount: string) => num(amount, fixedWidthFormat(amount));
  return (
    <>
      <View style={style.row}>
        <View style={style.date}>
          <Text style={style.strong}>{year_day(event.timestamp)}</Text>
          <Text style={style.small}>{hour_second(event.timestamp)}</Text>
        </View>
        <View style={style.event}>
          <Text style={style.strong}>{st(names[event.event_type] ?? 'record_other')}</Text>
          {symbol !== '' && <Text style={style.small}>{symbol}</Text>}
        </View>
        <View style={style.amount}>
          <Text style={[style.strong, style.end]}>{formatAmount(event.amount)}</Text>
          <Text style={[style.small, style.end]}>{formatAmount(event.remaining_amount)}</Text>
        </View>
      </View>
      <HorizontalDivider />
    </>
  );
};

/**
 * Takes `row`, `date`, `event` and `amount` from the items' styles to stay aligned with them. In a
 * list 376 wide, padding (32) and gaps (24) leave 320, which the flex values 3, 4 and 3 split into
 * 96, 128 and 96.
 */
const Titles = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={[style.title, style.date]}>{st('word_time')}</Text>
      <Text style={[style.title, style.event]}>{st('trial_event')}</Text>
      <Text style={[style.title, style.amount, style.end]}>{st('trial_event_amount')}</Text>
    </View>
  );
};

/**
 * Without a parameter the page passes an empty id, and `active` is then false, so no events are
 * requested for it. The index is part of the key because two events can have the same type and
 * timestamp, and equal keys would confuse the list.
 */
const Events = ({ requestId }: { requestId: string }) => (
  <PagedList
    list={useTrialUsedDetails({ requestId, active: requestId !== '' })}
    keyExtractor={({ event_type, timestamp }, index) => `${event_type}-${timestamp}-${index}`}
    renderItem={({ item }) => <TrialUsedDetailItem event={item} />}
    header={<Titles />}
  />
);

/** Shows how a trial fund was used: the exchange grants it to pay fees and losses of futures trades. */
export default function TrialUsedDetailPage() {
  const st = useStr();
  // Id of the trial fund's record.
  const { requestId = '' } = useParams('TrialUsedDetailPage') ?? {};
  return (
    <SignedInPage title={st('trial_events')}>
      <Events requestId={requestId} />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  date: { flex: 3 },
  event: { flex: 4 },
  amount: { flex: 3 },
  end: { textAlign: 'right' },
  title: { ...font.label, fontWeight: '600', color: t.secondary },
  strong: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
