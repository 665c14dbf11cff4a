import { named } from '@/network/named';

/** The kinds of order and bot, as the servers name them. */
export const ExchangeOrderType = named(
  'limit',
  'market',
  'post',
  'market_qty',
  'market_amt',
  'ats',
  'stopLimit',
  'trailingStop',
  'trailingBuy',
  'trailingSell',
  'SL_Pro',
  'grid',
  'gridClassic',
  'gridPro',
  'gridV3',
  'gridV4',
  'gridV5',
  'ig',
  'gridShort',
  'gridLoan',
  'gridLeverage',
  'gridLeverageShort',
  'gridFuture',
  'gridV4Futures',
  'gridV4FuturesHedgeGrid',
  'aip',
  'enhanced_aip',
  'twap',
  'martingale',
  'futures_martingale',
  'SR',
  'SC',
  'smartTrade',
  'futures_smart_trade',
  'fsa',
  'cm_fsa',
  'reverse_fsa',
  'copy_bot',
  'dual_auto',
  'bitfinex_certificate',
  'order_group',
  'futuresLite',
);
export type ExchangeOrderType = keyof typeof ExchangeOrderType;

export const ExchangeOrderStatus = named('submitted', 'filled', 'canceling', 'canceled', 'closed');
export type ExchangeOrderStatus = keyof typeof ExchangeOrderStatus;

/** What moves into or out of a running bot. */
export const TransferType = named('profit', 'investment', 'margin');
export type TransferType = keyof typeof TransferType;

/** Why the exchange refused a new spot order. */
export const CreateOrderFailedReason = named('lowAmount', 'lowPrice', 'lowQuoteAmount');
