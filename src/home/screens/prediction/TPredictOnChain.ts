/** Outcomes of a market. */
const TokenOutcome = { Yes: 'Yes', No: 'No' } as const;

/**
 * States of an order for shares of an outcome. The server buys and sells in several steps, such as INVEST and ADJUST, which the app
 * shows as one. REDEEM pays out shares that the user still holds, so it can follow a purchase as well as a sale.
 */
const OrderStatus = {
  POS_BUY: 'buy',
  POS_BUYING: 'buying',
  POS_BUY_FINISHED: 'buy_finished',
  POS_BUY_INVEST: 'buy_invest',
  POS_BUY_INVESTING: 'buy_investing',
  POS_BUY_ADJUST: 'buy_adjust',
  POS_BUY_ADJUSTING: 'buy_adjusting',
  POS_BUY_REDEEM: 'buy_redeem',
  POS_BUY_REDEEMING: 'buy_redeeming',
  POS_SELL: 'sell',
  POS_SELLING: 'selling',
  POS_SELL_FINISHED: 'sell_finished',
  POS_SELL_PARTIAL_FINISHED: 'sell_partial_finished',
  POS_SELL_ADJUST: 'sell_adjust',
  POS_SELL_ADJUSTING: 'sell_adjusting',
  POS_SELL_REDEEM: 'sell_redeem',
  POS_SELL_REDEEMING: 'sell_redeeming',
  POS_FAILED: 'failed',
  POS_FAILED_WAITING_HANDLE: 'failed_waiting_handle',
} as const;

/** Enumerations of the prediction service. */
export const TPredictOnChain = { TokenOutcome, OrderStatus };
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus];
