/*
 * Lists the payments of one card under month headers, with a filter for period, kind and status.
 * The page component holds the filter, because two places change it: the filter sheet through
 * `setFilter`, and the list through `onFilter`, when a month is picked or the filter is reset.
 * `Payments` turns the filter into the request and is rendered with the card that `CardPage`
 * passes to its child function.
 */
import { useState } from 'react';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { issuers } from '@/card/issuers';
import { PaymentKind, PaymentStatus } from '@/card/paymentTerms';
import { payCardApi } from '@/card/requests';
import type { Card, CardIssuer } from '@/card/terms';
import { useCard } from '@/card/useCards';
import { CardPage } from '@/card/views/CardPage';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { openMouthPicker as openMonthPicker } from './filter/MouthPicker';
import { openFilterSheet } from './filter/openFilterSheet';
import { PayCardFilterBar } from './filter/PayCardFilterBar';
import { isFiltering, monthRange, noFilter, type RecordFilter } from './filter/recordFilter';
import { paymentKinds } from './paymentKinds';
import { TransactionRecord } from './TransactionRecord';
import { TransactionRecordHeader } from './TransactionRecordHeader';

/** Statuses by which payments can be filtered. */
const statusOptions: Record<CardIssuer, readonly [PaymentStatus, PlainMessageId][]> = {
  VISA: [
    ['PENDING', 'visa_transaction_status_PENDING'],
    ['SUCCESS', 'card_payment_done'],
    ['FAIL', 'visa_transaction_status_FAIL'],
    ['RELEASED', 'visa_transaction_status_RELEASED'],
  ],
  // For Mastercards, a payment released by the shop counts as declined.
  MASTER: [
    ['PENDING', 'visa_transaction_status_PENDING'],
    ['SUCCESS', 'card_payment_done'],
    ['FAIL', 'card_not_charged'],
  ],
};

/**
 * Uses the device's time zone. The year is compared as well, so March of two different years isn't
 * the same month.
 */
const isSameMonth = (first: Date, second: Date) =>
  first.getMonth() === second.getMonth() && first.getFullYear() === second.getFullYear();

interface FilterProps {
  filter: RecordFilter;
  /**
   * Expects the complete new filter, not just the changed fields. Callers that change a part
   * spread the current filter first.
   */
  onFilter: (filter: RecordFilter) => void;
}

const Payments = ({ card, filter, onFilter }: FilterProps & { card: Card }) => {
  const st = useStr();
  // `chosen` is read by the keys `kind` and `status`, the same ones that `openFilter` gives to its
  // groups, so the two places must stay in step.
  const { start_time, end_time, chosen } = filter;
  // For an unset or unknown choice `find` returns undefined, so no string outside the two
  // enumerations gets into the request.
  const list = usePagedList(
    payCardApi.getPayments(card, {
      start_time,
      end_time,
      // The filter has plain strings, so `find` narrows their type.
      kind: Object.values(PaymentKind).find((kind) => kind === chosen.kind),
      status: Object.values(PaymentStatus).find((status) => status === chosen.status),
    }),
  );
  const { listData } = list;
  // True if both ends of the period lie in one month: 1 to 31 March counts, 20 March to 10 April
  // doesn't, nor does a period with an open end. The tests against undefined also let TypeScript
  // accept `start_time` as a number in the header below.
  const isMonth =
    start_time !== undefined &&
    end_time !== undefined &&
    isSameMonth(new Date(start_time), new Date(end_time));
  // The month's range is spread last, so it replaces the period, while the chosen kind and status
  // stay.
  const chooseMonth = () => openMonthPicker((month) => onFilter({ ...filter, ...monthRange(month) }));
  return (
    <PagedList
      list={list}
      // Also show the month if it is empty, as it opens the choice of other months.
      header={
        isMonth && !listData?.length ? (
          <TransactionRecordHeader date={new Date(start_time)} onPress={chooseMonth} />
        ) : undefined
      }
      emptyState={
        isFiltering(filter)
          ? {
              text: st('card_payments_none_found'),
              drawing: 'search',
              buttonText: st('card_payments_all'),
              // Replaces the whole filter, so the period goes along with the chosen kind and
              // status.
              onPress: () => onFilter(noFilter),
            }
          : { text: st('card_payments_none'), drawing: 'card' }
      }
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) => {
        const date = new Date(item.create_at);
        // Undefined for the first row, which therefore gets a header. For payments of 3 May, 28
        // April and 2 April, headers appear above the first two. This relies on the list being in
        // order of time: a month that comes up again further down gets another header.
        const previousPayment = listData?.[index - 1];
        // Payments without a time get no header and stay where the server lists them.
        const isFirstOfMonth =
          item.create_at > 0 && (!previousPayment || !isSameMonth(date, new Date(previousPayment.create_at)));
        return (
          <>
            {isFirstOfMonth && <TransactionRecordHeader date={date} onPress={chooseMonth} />}
            <TransactionRecord card={card} payment={item} />
          </>
        );
      }}
    />
  );
};

/** All payments of a card, grouped by month. */
export default function PayCardTransactions() {
  const st = useStr();
  const { card_id } = useParams('PayCardTransactions') ?? {};
  // Needed here just for the filter bar, which waits for the card because its issuer decides the
  // options. The list gets its card from `CardPage`.
  const { card } = useCard(card_id);
  const [filter, setFilter] = useState(noFilter);
  // Kinds are offered only if the issuer's `payments.kinds` has a truthy entry for them, and
  // statuses come from `statusOptions`. The sheet starts with the filter of the current render,
  // and `onApply` puts its result into the page's state.
  const openFilter = (issuer: CardIssuer) =>
    openFilterSheet({
      filter,
      onApply: setFilter,
      groups: [
        {
          key: 'kind',
          title: st('card_payment_kind'),
          options: Object.values(PaymentKind)
            .filter((kind) => issuers[issuer].payments.kinds[kind])
            .map((kind) => ({ value: kind, label: st(paymentKinds[kind].name) })),
        },
        {
          key: 'status',
          title: st('word_status'),
          options: statusOptions[issuer].map(([value, label]) => ({ value, label: st(label) })),
        },
      ],
    });
  return (
    <CardPage
      title={st('card_payments')}
      card_id={card_id}
      end={
        card && (
          <PayCardFilterBar hasActiveFilter={isFiltering(filter)} onPress={() => openFilter(card.issuer)} />
        )
      }
    >
      {(loadedCard) => <Payments card={loadedCard} filter={filter} onFilter={setFilter} />}
    </CardPage>
  );
}
