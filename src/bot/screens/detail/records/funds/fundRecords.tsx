import { useState } from 'react';
import { View } from 'react-native';
import type { TabProps } from '@/bot/detail/BotDetail';
import { fundingIncomes } from '@/bot/detail/records/recordRequests';
import { firstSideOf } from '@/bot/futuresGrid/hedge/sides';
import { useAdjustRecordList } from '@/bot/futuresGrid/records/adjustments';
import {
  type Income,
  useFetchOrderIncome,
  useFormatFundingLoanRecord,
  useFormatFundingRecord,
} from '@/bot/futuresGrid/records/incomes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { HedgeSideChoice } from '@/bot/screens/detail/HedgeSideChoice';
import { RecordList, type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { CateType } from '@/bot/terms';
import { MarginRecordsItem } from './MarginRecordsItem';
import { PositionRecordItem } from './PositionRecordItem';

/** Changes of a futures grid, with their effect on its balance and position. */
export const PositionRecord = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useAdjustRecordList(bot.id, bot.orderType, isVisible)}
    Row={PositionRecordItem}
  />
);

const loanCategories = new Set<string | undefined>([CateType.LOAN_GRID, CateType.LEVERAGE_GRID]);
const paysInterest = ({ exchangeGridV4FuturesOrder }: ExchangeOrder) =>
  loanCategories.has(exchangeGridV4FuturesOrder?.cate_type);

/** Funding fees of the position. Bots with a loan pay interest instead. */
const FundingRecordItem = recordRow(({ bot, record }: RecordProps<Income>) => {
  const funding = useFormatFundingRecord(record);
  const interest = useFormatFundingLoanRecord(record);
  const row = paysInterest(bot) ? interest : funding;
  return <MarginRecordsItem {...row} isIncrease={row.isIncoming} />;
});

/** Funding fees or interest of a bot. Hedges show one side at a time. */
export const FundingFeeRecord = ({ bot, isVisible }: TabProps) => {
  const { id, orderType } = bot;
  const { hasSides } = detailOf(bot);
  const [side, setSide] = useState(firstSideOf(bot));
  const pages = useFetchOrderIncome({
    id,
    orderType,
    isVisible,
    // `undefined` requests all types, which include interest.
    incomeTypes: paysInterest(bot) ? undefined : fundingIncomes,
    trend: hasSides ? side : undefined,
  });
  return (
    <View style={{ flex: 1 }}>
      {hasSides && <HedgeSideChoice side={side} onChoose={setSide} />}
      <RecordList bot={bot} pages={pages} Row={FundingRecordItem} />
    </View>
  );
};
