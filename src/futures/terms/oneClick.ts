import { stringEnum } from '@/network/stringEnum';

// Enums of one-click futures.

/** `OneClick` is a market order with a slippage limit. */
const OrderMode = stringEnum('Market', 'Limit', 'OneClick', 'Trigger');
/** `SYSTEM` means closed by the exchange's staff, `TAKEOVER` liquidation. */
const PositionRecordType = stringEnum(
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
/** Prop trading, with funds of the exchange: in the demo currency, or with real money. Undefined for other positions. */
const InvestmentFrom = stringEnum('FUTURES_LITE_PROP_TRADING_VIRTUAL', 'FUTURES_LITE_PROP_TRADING_REAL');

export const OneClickTerms = {
  OrderMode,
  PositionRecordType,
  InvestmentFrom,
};
export type OneClickOrderMode = keyof typeof OrderMode;
export type PositionRecordType = keyof typeof PositionRecordType;
export type InvestmentFrom = keyof typeof InvestmentFrom;

/** Whether the order waits for a price. */
export const isWaitingMode = (mode: OneClickOrderMode) => mode === 'Limit' || mode === 'Trigger';
