import type { ComponentType } from 'react';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isFollow } from '@/bot/card/pageOfBot';
import type { RecordSection, TabProps } from '@/bot/detail/BotDetail';
import {
  FundingFeeRecord,
  InvestmentRecord,
  MarginRecord,
  PositionRecord,
  ProfitRecord,
} from './funds/recordLists';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { FSAOrderIncome } from '../../arbitrage/FSAOrderIncome';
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
const lists = {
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
} satisfies Record<string, ComponentType<TabProps>>;
export type RecordKey = keyof typeof lists;

const olderGrid: RecordKey[] = ['trades', 'changes', 'reinvestments', 'profit'];
const grid: RecordKey[] = ['trades', 'days', 'changes', 'reinvestments', 'profit'];
const futuresGrid: RecordKey[] = ['trades', 'position', 'funding', 'margin', 'profit'];
const arbitrage: RecordKey[] = ['income', 'days', 'investment', 'profit'];

const byKind: Record<ExchangeOrderType, readonly RecordKey[]> = {
  // Orders by hand have pages of their own.
  limit: [],
  market: [],
  post: [],
  market_qty: [],
  market_amt: [],
  ats: [],
  futures_lite: [],
  trailingBuy: ['parts'],
  trailingSell: ['parts'],
  stopLimit: ['parts'],
  trailingStop: ['parts'],
  stop_limit_pro: ['parts'],
  smartTrade: ['parts'],
  aip: ['parts'],
  enhanced_aip: ['parts', 'days'],
  twap: ['parts'],
  grid: ['trades'],
  gridClassic: ['trades'],
  gridPro: ['trades'],
  gridV3: olderGrid,
  gridV4: grid,
  grid_v5: grid,
  ig: ['trades'],
  gridShort: ['trades'],
  gridLoan: ['trades', 'interest'],
  gridLeverage: ['trades', 'interest'],
  gridLeverageShort: ['trades', 'interest'],
  gridFuture: ['trades', 'funding'],
  future_grid_v4: futuresGrid,
  future_hedge_grid: futuresGrid,
  martingale: ['rounds', 'investment'],
  futures_martingale: ['rounds', 'position', 'funding', 'margin'],
  smart_copy: ['rounds', 'signals'],
  smart_rebalance: ['rebalances', 'investment'],
  futures_smart_trade: ['funding'],
  fsa: [...arbitrage, 'margin'],
  cm_fsa: arbitrage,
  reverse_fsa: arbitrage,
  copy_bot: ['investment'],
  dual_auto: [],
  bitfinex_certificate: ['payments'],
  order_group: [],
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
export const recordsOf = (bot: ExchangeOrder): readonly RecordSection[] => {
  // Whoever leads has followers, and a copy goes along with its leader.
  const isLeader = !isFollow(bot);
  const others: RecordKey[] = isLeader ? ['followers', 'sharedProfits'] : ['operations'];
  const keys: RecordKey[] = [
    ...byKind[bot.orderType],
    ...(bot.orderType === 'copy_bot' ? others : []),
    ...(bot.exchangeSCOrder?.trade_type === 'futures' ? (['margin'] as const) : []),
  ];
  return keys.map((key) => ({ key, title: titleOf(key), List: lists[key] }));
};
