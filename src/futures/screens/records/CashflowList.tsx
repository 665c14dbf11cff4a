/*
 * Loads the payments of futures positions page by page and shows each as a card with its kind,
 * time, signed amount and pair. The hook turns raw entries into typed records and can be used
 * alone with other filters. The list component calls it with a limit of 20, and reports the visit
 * when it is mounted.
 */
import { useEffect } from 'react';
import { map } from 'rxjs';
import { DataReportTool } from '@/base/report/DataReportTool';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { RecordCard } from '@/component/row/RecordCard';
import { pageSizeOf, type RecordsFilter } from '@/futures/records/recordPages';
import { queryFutures, readPage } from '@/futures/requests';
import { SignedMoney } from '@/futures/screens/components/SignedMoney';
import { useSymbolName } from '@/futures/screens/components/useSymbolName';
import { decimalTextField, defineRecord, id, time } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { Note, Tip } from './recordNotes';

/** One payment of a position: realized profit, fee, funding or liquidation. */
const toCashflow = defineRecord({
  symbol: id(),
  /** Kind of payment. */
  type: id(),
  timestamp: time(),
  coin: id(),
  /** Negative if the user paid. */
  amount: decimalTextField(),
});

/** All payments of the user's positions, as a paged list. */
export const useTradeCashflow = (recordsFilter: RecordsFilter = {}) => {
  const limit = pageSizeOf(recordsFilter);
  // The key contains the page size and the filters, so lists with different options are stored
  // separately. A new option that changes the response must be added here too, or two different
  // lists would share their pages.
  return usePagedList({
    key: ['futuresCashflow', limit, recordsFilter.filterParams],
    // `limit` comes after the filters and so wins over a field of the same name in them. The
    // cursor is left out while it is empty.
    queryFn: (page_cursor) =>
      queryFutures('/trade/cashflow', {
        ...recordsFilter.filterParams,
        limit,
        ...omitEmptyFields({ page_cursor }),
      }).pipe(map(readPage('cashflows', toCashflow))),
    enabled: recordsFilter.active,
  });
};

/**
 * Partial, as the server may send other kinds: "fee" gives `record_fee`, while a kind that isn't
 * listed falls back to `record_other` in the card.
 */
const flowNames: Partial<Record<string, PlainMessageId>> = {
  profit: 'record_profit',
  fee: 'record_fee',
  funding: 'record_funding',
  liquidation: 'record_liquidation',
};

const Cashflow = ({ data }: { data: ReturnType<typeof toCashflow> }) => {
  const st = useStr();
  // Eight decimals keep tiny payments visible, such as 0.00001234. `useSymbolName` is a hook, so
  // the note must not be moved into a condition.
  return (
    <RecordCard
      title={st(flowNames[data.type] ?? 'record_other')}
      time={data.timestamp}
      value={<SignedMoney amount={data.amount} coin={data.coin} precision={8} />}
    >
      <Note text={useSymbolName(data.symbol)} />
    </RecordCard>
  );
};

/** Lists all payments of the user's positions. */
export const CashflowList = () => {
  useEffect(() => DataReportTool.report('futures_history_visit_cashflow'), []);
  // Two payments can have the same kind and time, for example fees charged at the same moment. The
  // index keeps their keys different.
  return (
    <PagedList
      list={useTradeCashflow({ limit: 20 })}
      keyExtractor={({ type, timestamp }, index) => `${type}-${timestamp}-${index}`}
      renderItem={({ item }) => <Cashflow data={item} />}
      emptyState={useStr()('future_no_data')}
      header={<Tip id="cashflow_trade_fee_tip" />}
    />
  );
};
