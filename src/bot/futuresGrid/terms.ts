import { stringEnum } from '@/network/stringEnum';

// Server values for futures grids, including their spelling mistakes.

/**
 * Types of adjustments: `adjust_params` sets a range or adds funds at once, `invest_in_trigger` adds funds at a trigger price.
 * The others occur in records only.
 */
export const AdjustParamsType = stringEnum(
  'adjust_params',
  'invest_in_trigger',
  'open',
  'close',
  'partial_liquidation',
);
export type AdjustParamsType = keyof typeof AdjustParamsType;

/** Purpose of an adjustment. */
export const AdjustParamsSence = stringEnum('reinvest');

/** Reasons for rejecting an adjustment. */
export const AdjustParamsCheckReason = stringEnum(
  'MARGIN_NOT_ENOUGH',
  'EXCEED_NOTIONAL_LIMIT',
  'LESS_THAN_MIN_INVESTMENT',
  'GREATE_THAN_MAX_INVESTMENT',
  'NO_ADD_POSITION_QUOTA',
  'LESS_THAN_MIN_INVESTMENT_RECOMMEND',
  'PROFIT_LESS_THAN_ZERO',
  // The bot moves its range by itself.
  'V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE',
  'PROFIT_TOO_SMALL_FOR_REINVEST',
  'PRICE_RANGE_INVAILD',
);

/** Options that the user can choose from when moving a running grid to a new price range. */
export const AdjustParamsActionType = stringEnum(
  // For grids with a loss: deduct it from the investment, or keep the original investment.
  'Direct',
  'NoResetDirect',
  // For grids with a profit: leave it out, or reinvest it.
  'ProfitDirect',
  'ProfitWithInvestment',
  // If the new range needs more funds: add investment, or (despite the name) only margin.
  'WithInvestment',
  'WithInvestmentAndMargin',
);
export type AdjustParamsActionType = keyof typeof AdjustParamsActionType;

export const PauseResumeType = stringEnum('pause', 'resume');
export type PauseResumeType = keyof typeof PauseResumeType;

/** Reasons for rejecting a reduction. */
export const ReducePositionCheckFailedReason = stringEnum(
  'LOSS_GTE_INVESTMENT',
  'POSITION_TOO_SMALL',
  'REDUCE_TOO_MUCH',
  'REDUCE_TOOM_SMALL',
  'CONDITION_GREATER_THAN_LIQUIDATION_PRICE',
  'CONDITION_LESS_THAN_LIQUIDATION_PRICE',
);

/** Reasons for rejecting a new leverage. */
export const LeverageSettingCheckReason = stringEnum(
  'INVALID_LEVERAGE',
  'DELTA_QUOTE_INVETMENT_TOO_SMALL',
  'INSUFFICIENT_BALANCE',
);

/**
 * Tabs of the page for new futures grids. `no_trend` is a neutral grid, `hedging` a coin-margined one that can't be liquidated.
 * `fully_hedging` is no tab, but a suggestion for `hedging` whose short position covers all coins.
 */
export const GridV4FuturesCreatedOrderTrendTab = stringEnum(
  'long',
  'short',
  'no_trend',
  'hedging',
  'fully_hedging',
);
export type GridV4FuturesCreatedOrderTrendTab = keyof typeof GridV4FuturesCreatedOrderTrendTab;

/** Limits for the number of grid levels. */
export const GridV4FuturesMaxGrids = 500;
export const gridV4FuturesMinCount = 2;
