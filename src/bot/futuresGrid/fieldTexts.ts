import type { WriteNumber } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, GridFuturesTrend, type GridStopType } from '@/base/trade/orderTypes';
import { closesAt, isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Asked {
  exchangeOrder: ExchangeOrder;
  $num: WriteNumber;
}
const unknown = '--';

const priceWriter = ({ exchangeOrder, $num: num }: Asked) => {
  const precision = exchangeOrder.exchangeGridV4FuturesOrder?.symbolForUI?.precision ?? 'default';
  return (price: Numeric | undefined) => num(price, { precision, pad: true, subscriptZeros: true });
};

interface Side {
  type: 'tp' | 'sl';
  trend: string;
  stopType: GridStopType;
  /** The lower one of a neutral grid's stop-loss. */
  triggeredValue?: Numeric;
  triggeredHighValue?: Numeric;
  limitPrice?: Numeric;
  limitHighPrice?: Numeric;
  precision?: number;
  $num: WriteNumber;
}

/** The two ends of a neutral grid's stop-loss, the upper first. */
const twoPrices = (up: string, down: string) =>
  [up && `${up} (${$st('grid_futures_sl_stop_up')})`, down && `${down} (${$st('grid_futures_sl_stop_down')})`]
    .filter(Boolean)
    .join('\n');

/** A take-profit or stop-loss in short; empty for one that isn't set. */
export const getTPOrSLStr = (side: Side): string => {
  const { type, trend, stopType, triggeredValue, triggeredHighValue, precision, $num: num } = side;
  const trigger = (value?: Numeric) =>
    isPositive(value)
      ? num(value, { precision: precision ?? 'default', pad: true, subscriptZeros: true })
      : '';
  const limited = (limit: Numeric | undefined, value: Numeric | undefined) =>
    isPositive(limit)
      ? $st('futures_grid_stop_at_limit', { price: trigger(value), limit: trigger(limit) })
      : trigger(value);
  if (isProfitStop(stopType))
    return Number(triggeredValue) ? profitStops[stopType].shortText(triggeredValue ?? 0, num) : '';
  const isNeutral = trend === GridFuturesTrend.no_trend;
  const isLimited = closesAt[stopType] === 'limit';
  if (isNeutral && type === 'tp' && !isLimited)
    return isPositive(triggeredValue) ? `${triggeredValue} ${$st('trade_wallet_hot_card_txs')}` : '';
  const [lower, upper] = isLimited
    ? [limited(side.limitPrice, triggeredValue), limited(side.limitHighPrice, triggeredHighValue)]
    : [trigger(triggeredValue), trigger(triggeredHighValue)];
  return isNeutral && type === 'sl' ? twoPrices(upper, lower) : lower;
};

/** At what a grid ends with a gain and with a loss; empty where it has no such end. */
export const stopsOf = (grid: FuturesGridOrder, num: WriteNumber) => {
  const about = { trend: grid.trendForUI, precision: grid.symbolForUI?.precision, $num: num };
  return {
    takeProfit: getTPOrSLStr({
      ...about,
      type: 'tp',
      stopType: grid.profit_stop_type,
      triggeredValue: grid.trailing_for_ui,
      limitPrice: grid.profit_stop_limit_price_for_ui,
    }),
    stopLoss: getTPOrSLStr({
      ...about,
      type: 'sl',
      stopType: grid.loss_stop_type,
      triggeredValue: grid.stop_for_ui,
      triggeredHighValue: grid.stopHighForUI,
      limitPrice: grid.loss_stop_limit_price_for_ui,
      limitHighPrice: grid.loss_stop_limit_high_price_for_ui,
    }),
  };
};

/** At which shown price a grid that trades no more until then would have gained nothing and lost nothing. */
const breakEvenOf = (grid: FuturesGridOrder) => {
  const { latestPrice, totalProfit, position, symbolForUI, mode } = grid;
  if (!position || !latestPrice) return undefined;
  const price = new SafeDecimal(latestPrice).minus(new SafeDecimal(totalProfit).div(position));
  return parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
};

/** What the fields of a futures grid's card say whose text is more than a number. */
export const GFOrderField = {
  getBreakevenPointDisplay: (asked: Asked): string => {
    const { state, exchangeGridV4FuturesOrder: grid } = asked.exchangeOrder;
    const isOpen = state === ExchangeOrderStatus.submitted || grid?.tpsl_close_pending === true;
    const price = grid && isOpen ? breakEvenOf(grid) : undefined;
    return isPositive(price) ? priceWriter(asked)(price) : unknown;
  },

  getAvgPriceDisplay: (asked: Asked): string => {
    const grid = asked.exchangeOrder.exchangeGridV4FuturesOrder;
    return isPositive(grid?.position_open_price)
      ? priceWriter(asked)(grid?.position_open_price_for_ui)
      : unknown;
  },

  getTPOrSLDisplayInfo: ({ exchangeOrder, $num: num }: Asked) => {
    const grid = exchangeOrder.exchangeGridV4FuturesOrder;
    const { takeProfit, stopLoss } = grid ? stopsOf(grid, num) : { takeProfit: '', stopLoss: '' };
    return { takeProfit: takeProfit || unknown, stopLoss: stopLoss || unknown };
  },

  /** At which prices money is added, and a part of the position given back. */
  getTriggeredAddOrReduceDisplayInfo: (asked: Asked) => {
    const { invest_in_triggers = [], invest_out_triggers = [] } =
      asked.exchangeOrder.exchangeGridV4FuturesOrder ?? {};
    const priceOf = ([first]: typeof invest_in_triggers) =>
      isPositive(first?.condition_for_ui) ? priceWriter(asked)(first.condition_for_ui) : '';
    const [added, reduced] = [priceOf(invest_in_triggers), priceOf(invest_out_triggers)];
    const titleOf = () => {
      if (added && reduced) return $st('future_bot_order_triggered_add_or_reduce');
      return $st(
        reduced
          ? 'grid_futures_trigger_reduce_position_list_title'
          : 'grid_futures_trigger_add_position_list_title',
      );
    };
    return {
      waitingForInTrigger: added !== '',
      waitingForOutTrigger: reduced !== '',
      title: titleOf(),
      value: [added, reduced].filter(Boolean).join('\n') || unknown,
    };
  },

  /** At which prices the grid will rest. */
  getTriggeredPausedDisplayInfo: (asked: Asked) => {
    const grid = asked.exchangeOrder.exchangeGridV4FuturesOrder;
    const textOf = (price: Numeric | undefined, way: string) =>
      isPositive(price) ? `${priceWriter(asked)(price)}(${way})` : '';
    const value = [
      textOf(grid?.trigger_pause_price_up_for_ui, $st('trade_wallet_price_positive_share_link_title')),
      textOf(grid?.trigger_pause_price_down_for_ui, $st('trade_wallet_price_negative_share_link_title')),
    ]
      .filter(Boolean)
      .join('\n');
    return { hasSetTriggeredPaused: value !== '', value: value || unknown };
  },
};
