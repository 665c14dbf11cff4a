/*
 * Renders three histories of the futures account: ended positions, cashflows and funding fees.
 * Each list passes the result of its data hook to the same refreshable list and draws its items as
 * record cards with a title, a time and a signed amount. Only the cards of positions can be
 * pressed; they lead to the orders of the position. The lists share no state, just the small text
 * pieces and styles.
 */
import Info from 'lucide-react-native/icons/info';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RecordCard } from '@/component/list/RecordCard';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { DataReportTool } from '@/network/report/DataReportTool';
import { type EndedPosition, usePositionHistory } from '../../records/positionRecords';
import {
  type CashflowRecord,
  type FundingFee,
  useFundingFeeRecord,
  useTradeCashflow,
} from '../../records/recordLists';
import { PullRefreshFlatList } from '../pieces/PullRefreshFlatList';
import { SignedMoney } from '../pieces/SignedMoney';
import { useSymbolName } from '../pieces/useSymbolName';

/** What a list's user should know of it. */
const Tip = ({ id }: { id: PlainMessageId }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.tip}>
      <Info size={12} color={secondary} style={style.icon} />
      <Text style={style.note}>{st(id)}</Text>
    </View>
  );
};

/**
 * Calling the hook inside the JSX is fine, because it runs on every render without a condition.
 */
const Note = ({ text }: { text: string }) => <Text style={useStyle(styles).note}>{text}</Text>;

const PositionRecord = ({ data }: { data: EndedPosition }) => {
  const st = useStr();
  const { quote } = useSymbolWithDefault(data.symbol);
  const name = useSymbolName(data.symbol);
  const side = st(data.position_side === 'LONG' ? 'tag_position_long' : 'tag_position_short');
  // Only the flag "TAKEOVER" marks a liquidation; with another flag or none, the position reads as
  // closed.
  const end = st(data.position_flag === 'TAKEOVER' ? 'position_flag_takeover' : 'history_closed');
  // The whole card is the button. It passes the record along as `order`, which spares the orders
  // page a search for it. A missing profit is shown as zero.
  return (
    <TouchableOpacity
      onPress={() => navigate('HistoryPositionOrders', { position_id: data.position_id, order: data })}
    >
      <RecordCard
        title={name}
        time={data.closed_time}
        value={<SignedMoney amount={data.realized_pnl ?? '0'} coin={quote} />}
      >
        <Note text={`${side} · ${end}`} />
      </RecordCard>
    </TouchableOpacity>
  );
};

/** The positions that have ended. */
export const PositionRecordList = () => (
  <PullRefreshFlatList
    dataSource={usePositionHistory()}
    keyExtractor={({ position_id }) => position_id}
    renderItem={({ item }) => <PositionRecord data={item} />}
    emptyText={useStr()('history_none')}
    ListHeaderComponent={<Tip id="history_position_no_summary_tip" />}
  />
);

/**
 * Partial, so that a lookup may be undefined and callers need a fallback. A type the server adds
 * later then appears under the general name instead of breaking the list.
 */
const flowNames: Partial<Record<string, PlainMessageId>> = {
  profit: 'record_profit',
  fee: 'record_fee',
  funding: 'record_funding',
  liquidation: 'record_liquidation',
};

const Cashflow = ({ data }: { data: CashflowRecord }) => {
  const st = useStr();
  return (
    <RecordCard
      title={st(flowNames[data.type] ?? 'record_other')}
      time={data.timestamp}
      value={<SignedMoney amount={data.amount} coin={data.coin} />}
    >
      <Note text={useSymbolName(data.symbol)} />
    </RecordCard>
  );
};

/** All that positions have earned and paid. */
export const CashflowList = () => {
  // The empty dependency list ties the report to the opening of the list, so refreshing or loading
  // more doesn't count as another visit.
  useEffect(() => DataReportTool.report('futures_history_visit_cashflow'), []);
  // Records have no id, and several can share type and time, such as two fees charged at once. The
  // index keeps their keys distinct.
  return (
    <PullRefreshFlatList
      dataSource={useTradeCashflow({ limit: 20 })}
      keyExtractor={({ type, timestamp }, index) => `${type}-${timestamp}-${index}`}
      renderItem={({ item }) => <Cashflow data={item} />}
      emptyText={useStr()('record_none')}
      ListHeaderComponent={<Tip id="cashflow_trade_fee_tip" />}
    />
  );
};

/**
 * Unlike in Cashflow, the pair is the title here and the note tells the direction, since all
 * entries are of one kind.
 */
const FundingFeeRecord = ({ data }: { data: FundingFee }) => {
  const st = useStr();
  // The sign decides the note: "-0.5" is an expense, "0.5" an income, and zero counts as income
  // too.
  return (
    <RecordCard
      title={useSymbolName(data.symbol)}
      time={data.timestamp}
      value={<SignedMoney amount={data.funding_fee} coin={data.funding_coin} />}
    >
      <Note text={st(Number(data.funding_fee) < 0 ? 'funding_fee_expenses' : 'funding_fee_income')} />
    </RecordCard>
  );
};

/** What has been paid and received for holding positions. */
export const FundingFeeRecordList = () => (
  <PullRefreshFlatList
    dataSource={useFundingFeeRecord()}
    keyExtractor={({ symbol, timestamp }, index) => `${symbol}-${timestamp}-${index}`}
    renderItem={({ item }) => <FundingFeeRecord data={item} />}
    emptyText={useStr()('no_funding_fee_records')}
  />
);

/**
 * The icon is 12 high and a line of the note 16, so a top margin of (16 - 12) / 2 = 2 centres it
 * on the first line, even if the text wraps. `flexShrink` lets it wrap beside the icon.
 */
const styles = createStyles((t) => ({
  tip: { flexDirection: 'row', gap: 4, paddingHorizontal: 16, paddingVertical: 8 },
  icon: { marginTop: 2 },
  note: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
}));
