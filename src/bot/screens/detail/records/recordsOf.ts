import type { ComponentType } from 'react';
import { $st } from '@/base/texts/translate';
import type { RecordKey, RecordSection, TabProps } from '@/bot/detail/BotDetail';
import {
  FundingFeeRecord,
  InvestmentRecord,
  MarginRecord,
  PositionRecord,
  ProfitRecord,
} from './funds/recordLists';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { FSAOrderIncome } from '../../arbitrage/FSAOrderIncome';
import { detailOf } from '../botDetails';
import { Days } from './Days';
import { Followers, SharedProfits } from './Followers';
import { GridPositionRecordView } from './GridPositionRecordView';
import { GridProfitReinvestView } from './GridProfitReinvestView';
import { GridTransactionDetail } from './GridTransactionDetail';
import { LoanInterest } from './LoanInterest';
import { Operations } from './Operations';
import { PartTrades } from './PartTrades';
import { Payments } from './Payments';
import { Rounds } from './Rounds';
import { Signals } from './Signals';
import { SROrderIncome } from './SROrderIncome';

/** Everything that is recorded of a bot. */
const lists: Record<RecordKey, ComponentType<TabProps>> = {
  trades: GridTransactionDetail,
  parts: PartTrades,
  days: Days,
  payments: Payments,
  rounds: Rounds,
  signals: Signals,
  rebalances: SROrderIncome,
  changes: GridPositionRecordView,
  position: PositionRecord,
  reinvestments: GridProfitReinvestView,
  funding: FundingFeeRecord,
  income: FSAOrderIncome,
  interest: LoanInterest,
  margin: MarginRecord,
  investment: InvestmentRecord,
  profit: ProfitRecord,
  followers: Followers,
  sharedProfits: SharedProfits,
  operations: Operations,
};

const titleOf = (key: RecordKey): string =>
  ({
    trades: $st('bot_records_trades'),
    parts: $st('bot_records_trades'),
    days: $st('bot_records_days'),
    payments: $st('bot_records_interest'),
    rounds: $st('bot_records_rounds'),
    signals: $st('bot_records_signals'),
    rebalances: $st('bot_records_rebalances'),
    changes: $st('fund_records_position'),
    position: $st('fund_records_position'),
    reinvestments: $st('bot_records_reinvestments'),
    funding: $st('fund_records_funding'),
    income: $st('bot_records_income'),
    interest: $st('bot_records_interest'),
    margin: $st('fund_records_margin'),
    investment: $st('bot_records_investment'),
    profit: $st('bot_records_profit_taken'),
    followers: $st('bot_records_followers'),
    sharedProfits: $st('bot_records_shared'),
    operations: $st('bot_records_operations'),
  })[key];

/** What is recorded of a bot, the most asked-for first. */
export const recordsOf = (bot: ExchangeOrder): readonly RecordSection[] =>
  detailOf(bot)
    .records(bot)
    .map((key) => ({ key, title: titleOf(key), List: lists[key] }));
