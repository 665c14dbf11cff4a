import { named } from '@/network/named';

// The words of one-click futures.

/** How a take-profit or stop-loss is entered. */
const TPSLMode = named('simple_rate', 'simple_price', 'simple_amount', 'simple_trailing');
const OrderMode = named('Market', 'Limit', 'OneClick', 'Trigger');
/** How the manual form takes one: stored on phones. */
const ProTradeStorageTPSLInputMode = named('price', 'pnl', 'percent', 'trailing');
/** Where a take-profit or stop-loss stands beside what is allowed. */
const TPSLStateEnum = named('normal', 'not_set', 'too_low', 'too_high', 'too_close');
const PositionRecordType = named(
  'OPEN_POSITION',
  'ADD_POSITION',
  'REDUCE_POSITION',
  'CLOSE_POSITION_MANUAL',
  'CLOSE_POSITION_SL',
  'CLOSE_POSITION_TP',
  'CLOSE_POSITION_SYSTEM',
  'CLOSE_POSITION_TAKEOVER',
  'CLOSE_POSITION_DELISTING',
);
const InvestmentFrom = named('FUTURES_LITE_PROP_TRADING_VIRTUAL', 'FUTURES_LITE_PROP_TRADING_REAL');

export const SimpleFutures = {
  TPSLMode,
  OrderMode,
  ProTradeStorageTPSLInputMode,
  TPSLStateEnum,
  PositionRecordType,
  InvestmentFrom,
};
export type TPSLMode = keyof typeof TPSLMode;
export type OneClickOrderMode = keyof typeof OrderMode;
export type TPSLInputMode = keyof typeof ProTradeStorageTPSLInputMode;
export type TPSLState = keyof typeof TPSLStateEnum;
export type PositionRecordType = keyof typeof PositionRecordType;
export type InvestmentFrom = keyof typeof InvestmentFrom;
