import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { feesProblemText } from '@/bot/feesProblemText';
import { getConditionDirection, GridCheckOpenPositionPriceLimit } from '@/bot/grid/request';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import type { AdvancedDraft } from './GridAdvanced';

/**
 * Settings of an infinity grid: a bot that buys a coin at each price level below the current price, and sells at each one above.
 * Unlike other grids, it has no upper limit.
 */
export interface InfinityGrid extends Omit<AdvancedDraft, 'isCustom' | 'openingLimit'> {
  bottom: string;
  /**
   * Profit of a purchase and the sale one level above, before fees, as a fraction. Arithmetic levels have equal distances, so that
   * this fraction is smaller at higher prices: then it is the profit at the lowest level.
   */
  profitPerGrid: string;
  /** Coin of the investment and the profit. */
  earnCoin: string;
  /** Accepted price increase until the initial purchase, as a fraction. Ignored if the bot invests both coins (`useAllCoins`). */
  openPriceLimit: string;
}

/** Infinity grids are always long. */
export const trend = GridFuturesTrend.long;

/** Request for an infinity grid. By default, the whole investment is in the quote coin. `price`: the current one. */
export const requestOf = (
  grid: InfinityGrid & { price?: string },
  symbol: ExchangeSymbol,
  investment = { base: '0', quote: grid.invest },
) => {
  const { trigger, price, takeProfit, stopLoss } = grid;
  return {
    type: ExchangeOrderType.ig,
    base: symbol.base,
    quote: symbol.quote,
    bottom: grid.bottom,
    profit_per_grid: grid.profitPerGrid,
    grid_type: grid.gridType,
    earn_coin: grid.earnCoin,
    trend,
    base_total_investment: investment.base,
    quote_total_investment: investment.quote,
    condition: trigger,
    condition_direction: getConditionDirection(trigger, price),
    open_position_buy_limit: GridCheckOpenPositionPriceLimit({
      ...grid,
      symbol,
      trend,
      triggerPrice: trigger,
      currentPrice: price ?? '',
    }).buy,
    ...omitEmptyFields({ slippage: grid.slippage }),
    profit_stop: takeProfit.level,
    close_sell_model_profit_stop: takeProfit.closeModel,
    loss_stop: stopLoss.level,
    close_sell_model_loss_stop: stopLoss.closeModel,
  };
};

/**
 * Error text if trades would make a loss after fees. `fee`: a fraction, empty while loading.
 */
export const feeLossProblem = (
  { gridType, bottom, profitPerGrid, trigger }: InfinityGrid,
  { price, fee }: { price?: string; fee: string },
) => {
  const startPrice = isPositive(trigger) ? trigger : price;
  const hasEqualSteps = gridType === 'arithmetic' && isPositive(startPrice) && isPositive(bottom);
  // Profit per trade at the start price, as a fraction of that at the lowest level.
  const profitFactor = hasEqualSteps
    ? SafeDecimal.min(1, new SafeDecimal(bottom).div(startPrice))
    : new SafeDecimal(1);
  // `feesProblemText` expects the profit in percent, but the fee as a fraction.
  return feesProblemText(new SafeDecimal(profitPerGrid).times(100), fee, profitFactor);
};

type Funds = NonNullable<BotFormProps['funds']>;

/**
 * Available balance in the quote coin. With `usesBothCoins`, it includes the value of the base coin at `price`. Undefined while
 * loading.
 */
export const spendableAmount = (funds: Funds | undefined, usesBothCoins: boolean, price = '') => {
  if (!funds || !usesBothCoins) return funds?.quote;
  return isPositive(price) ? new SafeDecimal(funds.base).times(price).plus(funds.quote).toFixed() : undefined;
};

/** Splits an investment, using the base coin only for what exceeds the quote balance. */
export const splitBetweenCoins = (
  invest: string,
  { quote }: Funds,
  { price, symbol }: { price: string; symbol: ExchangeSymbol },
) => {
  const missingQuote = new SafeDecimal(invest).minus(quote);
  return missingQuote.greaterThan(0)
    ? {
        base: missingQuote.div(price).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN).toFixed(),
        quote,
      }
    : { base: '0', quote: invest };
};
