import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { feesProblem } from '@/bot/feesProblem';
import { getConditionDirection, GridCheckOpenPositionPriceLimit } from '@/bot/grid/request';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { given } from '@/network/request/ask';
import type { AdvancedDraft } from './GridAdvanced';

export interface InfinityGrid extends Omit<AdvancedDraft, 'isOwn' | 'openingLimit'> {
  bottom: string;
  /** A fraction: of equally distant lines, what the lowest one earns. */
  profitPerGrid: string;
  earnCoin: string;
  openPriceLimit: string;
}

/** It can only go on upwards. */
export const trend = GridFuturesTrend.long;

/** The request of an infinity grid. The coins that it begins with are all of the quote coin, unless both are told. */
export const requestOf = (
  grid: InfinityGrid & { price?: string },
  symbol: ExchangeSymbol,
  invested = { base: '0', quote: grid.invest },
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
    base_total_investment: invested.base,
    quote_total_investment: invested.quote,
    condition: trigger,
    condition_direction: getConditionDirection(trigger, price),
    open_position_buy_limit: GridCheckOpenPositionPriceLimit({
      ...grid,
      symbol,
      trend,
      triggerPrice: trigger,
      currentPrice: price ?? '',
    }).buy,
    ...given({ slippage: grid.slippage }),
    profit_stop: takeProfit.level,
    close_sell_model_profit_stop: takeProfit.closeModel,
    loss_stop: stopLoss.level,
    close_sell_model_loss_stop: stopLoss.closeModel,
  };
};

/** Why its turns would lose money. Of equally distant lines, those at the price earn less than the lowest. */
export const lossOf = (
  { gridType, bottom, profitPerGrid, trigger }: InfinityGrid,
  { price, fee }: { price?: string; fee: string },
) => {
  const start = isPositive(trigger) ? trigger : price;
  const isEven = gridType === 'arithmetic' && isPositive(start) && isPositive(bottom);
  const share = isEven ? SafeDecimal.min(1, new SafeDecimal(bottom).div(start)) : new SafeDecimal(1);
  return feesProblem(new SafeDecimal(profitPerGrid).times(100), fee, share);
};

type Funds = NonNullable<BotFormProps['funds']>;

/** In the quote coin; nothing while that isn't known. */
export const spendable = (funds: Funds | undefined, hasBoth: boolean, price = '') => {
  if (!funds || !hasBoth) return funds?.quote;
  return isPositive(price) ? new SafeDecimal(funds.base).times(price).plus(funds.quote).toFixed() : undefined;
};

/** An investment that takes from the base coin only what the other one doesn't cover. */
export const fromBothCoins = (
  invest: string,
  { quote }: Funds,
  { price, symbol }: { price: string; symbol: ExchangeSymbol },
) => {
  const missing = new SafeDecimal(invest).minus(quote);
  return missing.greaterThan(0)
    ? { base: missing.div(price).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN).toFixed(), quote }
    : { base: '0', quote: invest };
};
