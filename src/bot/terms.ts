import { stringEnum } from '@/network/stringEnum';

// Server values for bots and their forms. The most common bots are:
// - grids, which buy at one price and sell at the next higher one, within a price range
// - martingales, which buy more each time that the price falls, and then sell everything at once
// - copies, which repeat the trades of another user's bot, or of a lead trader

export const ExchangeOrderSide = stringEnum('buy', 'sell');
export type ExchangeOrderSide = keyof typeof ExchangeOrderSide;

/** Payout coin after a stop. */
export const StopSellModel = stringEnum('TO_QUOTE', 'TO_USDT');
export type StopSellModel = keyof typeof StopSellModel;

/**
 * Categories of grids. `LOAN_GRID`: a coin-margined futures grid that earns dollars. `LEVERAGE_GRID`: one that earns the coin
 * itself. `FUTURES_MOON`: a wide futures grid with little leverage. `MEME_GRID`: a spot grid for a meme coin or a stock token.
 * `FULLY_HEDGING`: never trades, as its short position covers all of its coins.
 */
export const CateType = stringEnum(
  'LOAN_GRID',
  'LEVERAGE_GRID',
  'FUTURES_MOON',
  'MEME_GRID',
  'FULLY_HEDGING',
);
export type CateType = keyof typeof CateType;

/** `hedging`: a coin-margined grid that trades, but can't be liquidated, as its debt never exceeds its coins. */
export const GridFuturesCustomType = stringEnum('normal', 'hedging');
/** Order that closes a futures grid after a stop. `limitHigh`: at the upper stop-loss, which only neutral grids have. */
export const GridFuturesTPSLCloseOrderType = stringEnum('market', 'limit', 'limitHigh');
/** Set for grids that are funded by a bonus. */
export const GridFuturesInvestmentFrom = stringEnum('FUTURE_GRID_BONUS');
/** Types of entries in the list of a grid's changes. */
export const GridAdjustPositionType = stringEnum(
  'addPosition',
  'adjustParams',
  'profitAutoReinvest',
  'close',
);

/** Types of stops. */
export const BotTriggerPriceType = stringEnum('stop-profit', 'stop-loss');
/** Prices of a bot that can be changed. */
export const ChangeTriggerPriceType = {
  triggerPrice: 'condition',
  stopProfit: BotTriggerPriceType['stop-profit'],
  stopLoss: BotTriggerPriceType['stop-loss'],
} as const;
export type ChangeTriggerPriceType = (typeof ChangeTriggerPriceType)[keyof typeof ChangeTriggerPriceType];
/** Direction in which the price reaches a trigger. */
export const ConditionDirectionStatus = { UP: '1', DOWN: '-1' } as const;

/** `smart_trade`: orders wait until the price reverses. */
export const MartingaleSubType = stringEnum('normal', 'smart_trade');
/** Price steps of a martingale in requests and records. `custom`: individual steps for each order. */
export const MTGCoinScaleType = stringEnum('custom', 'percentage', 'fixedNum');
/** Unit of the price steps in the form. Custom steps have their own table there. */
export const MartingalePriceScaleType = stringEnum('percentage', 'fixed_num');
/** The next round waits until the user opens it. */
export const MTGFuturesOpenManualStatus = stringEnum('openWaiting');
/** Types of saved order tables. `smart_martingale`: each order has its own take-profit. */
export const OrderParamsFavType = stringEnum('martingale', 'smart_martingale');

/** Type of the slippage limit: recommended for each coin, or one fixed value. */
export enum SlippageType {
  AI = 'AI',
  MANUAL = 'MANUAL',
}

export const SmartRebalanceSubType = stringEnum('double_coins', 'multi_coins');
/** `threshold`: rebalances when a coin deviates from its share. `momentum`: gives each coin a share by how much it has risen. */
export const SmartRebalanceMode = stringEnum('periodic', 'threshold', 'momentum');
/** The mode `momentum` rebalances after a fixed period, or when the bot's total value has risen by a certain percentage. */
export const SRMomentumSubtype = stringEnum('momentum_periodic', 'momentum_threshold');

/** Bots that only buy or only sell. Other smart trades have no type: they buy and then sell. */
export const SmartTradeType = stringEnum('smart_trade_buy_only', 'smart_trade_sell_only');
/** Where in the app the user has created a bot. */
export const BotCreateSource = stringEnum('APP_BOT_CREATE', 'APP_BOT_AI', 'APP_OTHER');

/**
 * How a copy divides its money between the strategies of a lead trader. `FIX_RATIO`: in the same proportions as the leader, so
 * running strategies share money that is added later. `FIX_AMOUNT`: each gets a fixed amount, and the rest waits for the next one.
 * The leader's own bot has this setting, too.
 */
export const CopyBotOrderFollowType = stringEnum('FIX_RATIO', 'FIX_AMOUNT');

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
  /** Under maintenance, and bots can't be closed, either. */
  MaintainedAndForbidden: 2,
} as const;
/** Transfers of a coin between the spot and futures accounts. Other values mean that they are possible. */
export const CoinTransferStatus = stringEnum('disabled');
