/*
 * Shows one loan by its id and keeps it current by polling. The page component loads the order and
 * hands it to `LoanDetail`, which arranges the summary, the tip, the figures, the terms and a card
 * for each transaction. The rows of the terms depend on the state of the order, so they can come
 * and go when a poll brings a new one.
 */
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import type { PlainMessageId } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Card } from '@/component/layout/Card';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FigureGrid } from '@/component/row/FigureGrid';
import { ParamsList } from '@/component/row/ParamsList';
import { TagView } from '@/component/text/TagView';
import { loanOrder, loanPollInterval } from '@/earn/lending/loanOrders';
import { isGranted, isNothingDue, isOverdue, isRefused } from '@/earn/lending/loanState';
import type { SLendOrder, SLendTransaction } from '@/earn/lending/StructuredLendApi';
import { useQuery } from '@/network/query/useQuery';
import { SLendCardTip } from './cardComponents';
import { loanFigures, stateTextOf, useLoanTexts } from './loanTexts';
import { TransactionCard } from './TransactionCard';

/** By type: coins deposited as collateral, loan paid out, loan repaid, collateral liquidated, remaining collateral collected. */
const events: Partial<Record<string, PlainMessageId>> = {
  invest: 'structured_lend_event_invest',
  lend: 'structured_lend_event_lend',
  repay: 'structured_lend_event_repay',
  closeout: 'structured_lend_event_closeout',
  collect: 'structured_lend_event_collect',
};

/**
 * A type without an entry in `events` gets a general title, so a new kind of transaction still has
 * a card.
 */
const Transaction = ({ transaction }: { transaction: SLendTransaction }) => {
  const { st, amountText, price, fullDate } = useLoanTexts();
  const { type = '', time, coin, amount } = transaction;
  // The price is compared with `undefined` instead of being tested for truth, so a price of 0
  // would keep its row.
  return (
    <TransactionCard
      title={st(events[type] ?? 'structured_lend_event_other')}
      stateTime={fullDate(time)}
      params={[
        { left: st('structured_lend_amount'), right: amountText(amount, coin) },
        ...(transaction.price === undefined
          ? []
          : [{ left: st('word_price'), right: price(transaction.price) }]),
      ]}
    />
  );
};

/**
 * The caption names the coin of the collateral, while the large figure is the loan itself, in
 * `loan_coin`.
 */
const Summary = ({ order }: { order: SLendOrder }) => {
  const { st, amountText, nameOf } = useLoanTexts();
  const style = useStyle(styles);
  const state = stateTextOf(order);
  return (
    <Card style={style.summary}>
      <View style={style.line}>
        <Text style={style.caption}>{st('structured_lend_order', { coin: nameOf(order.coin) })}</Text>
        {state && <TagView style={isOverdue(order) && style.overdue}>{st(state)}</TagView>}
      </View>
      <Text style={style.figure}>{amountText(order.loan_amount, order.loan_coin)}</Text>
    </Card>
  );
};

const LoanDetail = ({ order }: { order: SLendOrder }) => {
  const texts = useLoanTexts();
  const { st, amountText, fullDate } = texts;
  // The values come in two groups: `figures` fill the grid, and `otherRows` join the terms below,
  // between the debt and the start date.
  const { figures, otherRows } = loanFigures(order, texts);
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { loan_coin } = order;
  // Both checks are needed: a loan that was not granted has nothing to repay, and neither has a
  // granted one that is settled.
  const hasDebt = isGranted(order) && !isNothingDue(order);
  // The order here is the order on screen. Each condition spreads one row or none, which leaves no
  // gaps in the array. `Number` turns a penalty of "0.00" into 0 and a missing one into NaN, both
  // falsy, so only a real penalty such as "0.5" gets a row.
  const params = [
    ...(isRefused(order)
      ? []
      : [{ title: st('structured_lend_pledged'), value: amountText(order.amount, order.coin) }]),
    ...(isGranted(order)
      ? [{ title: st('structured_lend_interest'), value: amountText(order.interest, loan_coin) }]
      : []),
    ...(Number(order.penalty)
      ? [{ title: st('structured_lend_penalty'), value: amountText(order.penalty, loan_coin) }]
      : []),
    ...(hasDebt
      ? [
          // "up" rounds up, so that the displayed amount covers the debt.
          { title: st('structured_lend_due'), value: amountText(order.repay_amount, loan_coin, 'up') },
        ]
      : []),
    ...otherRows,
    { title: st('structured_lend_began'), value: fullDate(order.create_time) },
    { title: st('structured_lend_number'), value: order.order_id },
  ];
  // `toReversed` returns a copy, whereas `reverse` would change the array inside the query's data
  // and flip the order on each render. The record passed by the list is rendered here too, so it
  // must also contain `transactions`. Type and time together have to identify a transaction, as
  // they form its key.
  return (
    <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
      <Summary order={order} />
      <SLendCardTip order={order} />
      <FigureGrid figures={figures} />
      <View>
        <Text role="heading" style={style.title}>
          {st('structured_lend_terms')}
        </Text>
        <ParamsList data={params} />
      </View>
      {order.transactions.toReversed().map((transaction) => (
        <Transaction key={`${transaction.type} ${transaction.time}`} transaction={transaction} />
      ))}
    </ScrollView>
  );
};

/** Page of one loan with its terms and transactions. */
export default function SLendOrderDetailPage() {
  const { st } = useLoanTexts();
  const { order_id = '', order } = useParams('SLendOrderDetailPage') ?? {};
  // The list passes its own record, which is shown until the current one is loaded.
  const loanQuery = useQuery({
    ...loanOrder(order_id),
    enabled: order_id !== '',
    placeholder: order,
    refetchInterval: loanPollInterval,
  });
  // As long as there is an order, it is shown whatever else the query reports. The loading or
  // error view takes its place only when there is none.
  const { data } = loanQuery;
  return (
    <SignedInPage title={st('word_loan')}>
      {data ? <LoanDetail order={data} /> : <PageLoadingOrError query={loanQuery} />}
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16, padding: 16 },
  summary: { padding: 16, gap: 8 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  caption: { flexShrink: 1, ...font.body, color: t.secondary },
  overdue: { color: t.error },
  figure: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  title: { ...font.large, fontWeight: '600', color: t.accent, paddingBottom: 8 },
}));
