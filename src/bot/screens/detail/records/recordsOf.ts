import type { ComponentType } from 'react';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { RecordKey, RecordSection, TabProps } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { FSAOrderIncome } from '@/bot/screens/arbitrage/FSAOrderIncome';
import { SharedProfits } from '@/bot/screens/copy/SharedProfits';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { Days } from './Days';
import { FundingFeeRecord, PositionRecord } from './funds/fundRecords';
import { InvestmentRecord, MarginRecord, ProfitRecord } from './funds/transferRecords';
import { GridPositionRecordView } from './GridPositionRecordView';
import { GridProfitReinvestView } from './GridProfitReinvestView';
import { GridTransactionDetail } from './GridTransactionDetail';
import { LoanInterest } from './LoanInterest';
import { Operations } from './Operations';
import { PartTrades } from './PartTrades';
import { Payments } from './Payments';
import { PlanAdjustments } from './PlanAdjustments';
import { Rounds } from './Rounds';
import { Signals } from './Signals';
import { SROrderIncome } from './SROrderIncome';

/** Title and view of each list of records. */
const records: Record<RecordKey, { title: PlainMessageId; List: ComponentType<TabProps> }> = {
  trades: { title: 'word_trades', List: GridTransactionDetail },
  // For orders and recurring plans, which are filled in parts.
  parts: { title: 'word_trades', List: PartTrades },
  days: { title: 'bot_records_days_utc', List: Days },
  receivedInterest: { title: 'bot_records_interest', List: Payments },
  rounds: { title: 'bot_card_rounds', List: Rounds },
  signals: { title: 'word_signals', List: Signals },
  rebalances: { title: 'bot_records_rebalances', List: SROrderIncome },
  spotPosition: { title: 'fund_records_position', List: GridPositionRecordView },
  // Changed settings of recurring plans.
  adjustments: { title: 'bot_records_adjustments', List: PlanAdjustments },
  futuresPosition: { title: 'fund_records_position', List: PositionRecord },
  reinvestments: { title: 'bot_records_reinvestments', List: GridProfitReinvestView },
  funding: { title: 'fund_records_funding', List: FundingFeeRecord },
  // Funding fees and other incomes of arbitrages.
  income: { title: 'bot_records_income', List: FSAOrderIncome },
  paidInterest: { title: 'bot_records_interest', List: LoanInterest },
  margin: { title: 'fund_records_margin', List: MarginRecord },
  investment: { title: 'bot_grid_confirm_invest', List: InvestmentRecord },
  withdrawnProfit: { title: 'fund_records_profit_out', List: ProfitRecord },
  // The leader's changes of strategies, which a copy repeats. Transfers of the leader aren't listed.
  operations: { title: 'bot_records_strategy_changes', List: Operations },
  sharedProfits: { title: 'copy_shared_profits', List: SharedProfits },
};

/** Lists of records that a bot has, most important first. */
export const recordsOf = (bot: ExchangeOrder): readonly RecordSection[] =>
  detailOf(bot)
    .records(bot)
    .map((key) => ({ key, title: $st(records[key].title), List: records[key].List }));
