import { named } from '@/network/named';

// Server values for bots and their forms.

export const ExchangeOrderSide = named('buy', 'sell');
export type ExchangeOrderSide = keyof typeof ExchangeOrderSide;

/** Payout coin after a stop. */
export const StopSellModel = named('TO_QUOTE', 'TO_USDT');
export type StopSellModel = keyof typeof StopSellModel;

/** Categories of grids. */
export const CateType = named('LOAN_GRID', 'LEVERAGE_GRID', 'FUTURES_MOON', 'MEME_GRID', 'FULLY_HEDGING');
export type CateType = keyof typeof CateType;

export const GridFuturesCustomType = named('normal', 'hedging');
export const GridFuturesTPSLCloseOrderType = named('market', 'limit', 'limitHigh');
export const GridFuturesInvestmentFrom = named('FUTURE_GRID_BONUS');
export const GridAdjustPositionType = named('addPosition', 'adjustParams', 'profitAutoReinvest', 'close');

/** Types of stops. */
export const BotTriggerPriceType = named('stop-profit', 'stop-loss');
/** Prices of a bot that can be changed. */
export const ChangeTriggerPriceType = {
  triggerPrice: 'condition',
  stopProfit: BotTriggerPriceType['stop-profit'],
  stopLoss: BotTriggerPriceType['stop-loss'],
} as const;
export type ChangeTriggerPriceType = (typeof ChangeTriggerPriceType)[keyof typeof ChangeTriggerPriceType];
/** Direction in which the price reaches a trigger. */
export const ConditionDirectionStatus = { UP: '1', DOWN: '-1' } as const;

export const MartingaleSubType = named('normal', 'smart_trade');
export const MTGCoinScaleType = named('custom', 'percentage', 'fixedNum');
export const MartingalePriceScaleType = named('percentage', 'fixed_num');
export const MTGFuturesOpenManualStatus = named('openWaiting');
export const OrderParamsFavType = named('martingale', 'smart_martingale');

/** Type of the slippage limit: recommended for each coin, or one fixed value. */
export enum SlippageType {
  AI = 'AI',
  MANUAL = 'MANUAL',
}

export const SmartRebalanceSubType = named('double_coins', 'multi_coins');
export const SmartRebalanceMode = named('periodic', 'threshold', 'momentum');
export const SRMomentumSubtype = named('momentum_periodic', 'momentum_threshold');

export const SmartTradeType = named('smart_trade_buy_only', 'smart_trade_sell_only');
export const BotCreateSource = named('APP_BOT_CREATE', 'APP_BOT_AI', 'APP_OTHER');

export const CopyBotOrderFollowType = named('FIX_RATIO', 'FIX_AMOUNT');

/** Signals for opening and closing positions. */
export const StrategySignalType = {
  long: 'long',
  short: 'short',
  stop_long: 'stop_longing',
  stop_short: 'stop_shorting',
} as const;

/** Trading state of a pair. */
export const SymbolStatus = {
  normal: 0,
  /** Under maintenance, but bots can be closed. */
  MaintainedWithoutForbidden: 1,
  MaintainedAndForbidden: 2,
} as const;
export const CoinTransferStatus = named('disabled');
