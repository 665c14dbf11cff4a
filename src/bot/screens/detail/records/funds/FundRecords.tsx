/*
 * Provides the lists of a futures grid's history: position changes, funding fees, and transfers of
 * margin, investment and profit. Each exported component passes the pages from a fetching hook to
 * `RecordList`, along with a row component. The rows for funding and transfers format their record
 * with a hook and end in the same `Row`, while position changes have their own item. `isVisible`
 * is handed to every fetching hook. The only state kept here is the chosen side of a hedge.
 */
import { type ReactElement, useState } from 'react';
import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import type { TransferType } from '@/base/trade/orderTypes';
import type { TabProps } from '@/bot/detail/BotDetail';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { useAdjustRecordList } from '@/bot/futuresGrid/records/adjustments';
import {
  type Income,
  useFetchOrderIncome,
  useFormatFundingLoanRecord,
  useFormatFundingRecord,
} from '@/bot/futuresGrid/records/incomes';
import {
  type RecordRow,
  type TransferRecord,
  useFetchTransferRecord,
  useFormatMarginRecord,
} from '@/bot/futuresGrid/records/transfers';
import { lockedShares } from '@/bot/screens/change/money/lockedShares';
import type { Numeric } from '@/network/number/SafeDecimal';
import { CateType, FutureIncomeType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { Figures } from '../../../pieces/Figures';
import { detailOf } from '../../botDetails';
import { SideChoice } from '../../SideChoice';
import { RecordList, type RecordProps, recordRow } from '../RecordList';
import { MarginRecordsItem } from './MarginRecordsItem';
import { PositionRecordItem } from './PositionRecordItem';

/**
 * Adapts a formatted record to the item, which calls the direction `isIncrease`. All other fields
 * pass through unchanged.
 */
const Row = ({ direction, ...row }: RecordRow) => <MarginRecordsItem {...row} isIncrease={direction} />;

export const PositionRecord = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useAdjustRecordList(bot.id, bot.orderType, isVisible)}
    Row={PositionRecordItem}
  />
);

/**
 * The element type includes `undefined` so that `has` accepts the category of a bot without a
 * futures order. Such a bot counts as one without a loan.
 */
const loans = new Set<string | undefined>([CateType.LOAN_GRID, CateType.LEVERAGE_GRID]);

/** What holding the position has cost or earned; bots with a loan pay interest instead. */
const FundingRecordItem = recordRow(({ bot, record }: RecordProps<Income>) => {
  const { $num } = useTranslators();
  // Both formatters run for every record, as hooks can't be called conditionally. The category of
  // the bot then decides which result is shown.
  const funding = useFormatFundingRecord(record, $num, bot.orderType);
  const interest = useFormatFundingLoanRecord(record, $num, bot.orderType);
  return <Row {...(loans.has(bot.exchangeGridV4FuturesOrder?.cate_type) ? interest : funding)} />;
});

/** Of a hedge, one side at a time. */
export const FundingFeeRecord = ({ bot, isVisible }: TabProps) => {
  const { id, orderType } = bot;
  const { hasSides } = detailOf(bot);
  // Exists for bots without sides too, but is then neither shown nor sent: `trend` stays
  // `undefined`. For a hedge, choosing a side changes `trend` and with it the request.
  const [side, setSide] = useState<HedgeSide>('long');
  const pages = useFetchOrderIncome({
    id,
    orderType,
    isVisible,
    incomeTypes: [FutureIncomeType.FUNDING_FEE],
    trend: hasSides ? side : undefined,
  });
  return (
    <View style={{ flex: 1 }}>
      {hasSides && <SideChoice side={side} onChoose={setSide} />}
      <RecordList bot={bot} pages={pages} Row={FundingRecordItem} />
    </View>
  );
};

const MarginRow = recordRow(({ record }: RecordProps<TransferRecord>) => {
  const { $st, $num } = useTranslators();
  const row = useFormatMarginRecord(record, $num);
  const states: Partial<Record<string, string>> = {
    success: '',
    error: ` (${$st('fund_records_failed')})`,
  };
  // Types without an entry, such as margin, keep the title from the formatter.
  const titles: Partial<Record<string, string>> = {
    profit: $st('fund_records_profit_out'),
    investment: $st(row.direction ? 'bot_records_added' : 'bot_records_taken_out'),
  };
  const title = titles[record.type] ?? row.title;
  // `??` matters here: the empty text for `success` must count as found. With `||`, finished
  // transfers would be marked as pending, like those whose status has no entry.
  return <Row {...row} title={title + (states[record.status] ?? ` (${$st('fund_records_pending')})`)} />;
});

interface TransferProps extends TabProps {
  type: TransferType;
  header?: ReactElement;
}

/** The money of one sort that has moved. */
const Transfers = ({ bot, isVisible, type, header }: TransferProps) => (
  <RecordList
    bot={bot}
    header={header}
    pages={useFetchTransferRecord({ id: bot.id, orderType: bot.orderType, isVisible, type })}
    Row={MarginRow}
  />
);
export const MarginRecord = (props: TabProps) => <Transfers {...props} type="margin" />;
export const InvestmentRecord = (props: TabProps) => <Transfers {...props} type="investment" />;

/** What has been taken out of a locked grid, and who has got which part of it. */
const LockedProfit = ({ bot }: { bot: ExchangeOrder }) => {
  const { $st, $num } = useTranslators();
  // A missing total counts as 0, so the rows still have an amount to show.
  const taken = bot.exchangeGridV4FuturesOrder?.profitWithdrawn ?? 0;
  const money = (amount: Numeric) => $num(amount, { precision: 8, coin: bot.quote });
  return (
    <View style={{ padding: 16 }}>
      <Figures
        rows={[
          { title: $st('profit_release_released_profit'), value: money(taken) },
          ...lockedShares(taken).map(({ title, share }) => ({ title: $st(title), value: money(share) })),
        ]}
      />
    </View>
  );
};

/**
 * Only locked grids get the header with the split; other bots start directly with the list.
 */
export const ProfitRecord = (props: TabProps) => (
  <Transfers
    {...props}
    type="profit"
    header={props.bot.exchangeGridV4FuturesOrder?.locked_order ? <LockedProfit bot={props.bot} /> : undefined}
  />
);
