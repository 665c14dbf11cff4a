import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { isPaused } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stopsOf } from './stopLevelTexts';

// Fields of a grid that end in `ForUI` or `_for_ui` are as displayed: prices of coin-margined pairs are inverted.

interface FieldContext {
  exchangeOrder: ExchangeOrder;
  $num: FormatNum;
}

const priceFormatter = ({ exchangeOrder, $num: num }: FieldContext) => {
  const precision = exchangeOrder.exchangeGridV4FuturesOrder?.symbolForUI?.precision ?? 'default';
  return (price: Numeric | undefined) => num(price, { precision, pad: true, subscriptZeros: true });
};

/** Displayed price at which the total profit would be 0 without further trades. */
const breakEvenOf = (grid: FuturesGridOrder) => {
  const { latestPrice, totalProfit, position, symbolForUI, mode } = grid;
  if (!position || !latestPrice) return undefined;
  // `position` is negative for shorts, so this applies to both directions.
  const price = new SafeDecimal(latestPrice).minus(new SafeDecimal(totalProfit).div(position));
  return parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
};

/** Texts for the fields on a futures grid's card that aren't plain numbers. */
export const GFOrderField = {
  getBreakevenPointDisplay: (context: FieldContext): string => {
    const { state, exchangeGridV4FuturesOrder: grid } = context.exchangeOrder;
    // With `tpsl_close_pending`, a triggered stop waits for its limit price, so the position is still open.
    const isOpen = state === ExchangeOrderStatus.submitted || grid?.tpsl_close_pending === true;
    const price = grid && isOpen ? breakEvenOf(grid) : undefined;
    return isPositive(price) ? priceFormatter(context)(price) : unknownText;
  },

  getAvgPriceDisplay: (context: FieldContext): string => {
    const grid = context.exchangeOrder.exchangeGridV4FuturesOrder;
    return isPositive(grid?.position_open_price)
      ? priceFormatter(context)(grid?.position_open_price_for_ui)
      : unknownText;
  },

  getTPOrSLDisplayInfo: ({ exchangeOrder, $num: num }: FieldContext) => {
    const grid = exchangeOrder.exchangeGridV4FuturesOrder;
    const { takeProfit, stopLoss } = grid ? stopsOf(grid, num) : { takeProfit: '', stopLoss: '' };
    return { takeProfit: takeProfit || unknownText, stopLoss: stopLoss || unknownText };
  },

  /** Trigger prices for adding funds and reducing the position. */
  getTriggeredAddOrReduceDisplayInfo: (context: FieldContext) => {
    const { invest_in_triggers = [], invest_out_triggers = [] } =
      context.exchangeOrder.exchangeGridV4FuturesOrder ?? {};
    // A grid has at most one trigger of each kind.
    const priceOf = ([first]: typeof invest_in_triggers) =>
      isPositive(first?.condition_for_ui) ? priceFormatter(context)(first.condition_for_ui) : '';
    const additionPrice = priceOf(invest_in_triggers);
    // The server rejects reductions during a pause.
    const reductionPrice = isPaused(context.exchangeOrder) ? '' : priceOf(invest_out_triggers);
    const titleOf = () => {
      if (additionPrice && reductionPrice) return $st('future_bot_order_triggered_add_or_reduce');
      return $st(
        reductionPrice
          ? 'grid_futures_trigger_reduce_position_list_title'
          : 'grid_futures_trigger_add_position_list_title',
      );
    };
    return {
      waitingForInTrigger: additionPrice !== '',
      waitingForOutTrigger: reductionPrice !== '',
      title: titleOf(),
      value: [additionPrice, reductionPrice].filter(Boolean).join('\n') || unknownText,
    };
  },

  /** Trigger prices for pausing the grid. */
  getTriggeredPausedDisplayInfo: (context: FieldContext) => {
    const grid = context.exchangeOrder.exchangeGridV4FuturesOrder;
    const textOf = (price: Numeric | undefined, directionName: string) =>
      isPositive(price) ? `${priceFormatter(context)(price)}(${directionName})` : '';
    const value = [
      textOf(grid?.trigger_pause_price_up_for_ui, $st('trade_wallet_price_positive_share_link_title')),
      textOf(grid?.trigger_pause_price_down_for_ui, $st('trade_wallet_price_negative_share_link_title')),
    ]
      .filter(Boolean)
      .join('\n');
    return { hasSetTriggeredPaused: value !== '', value: value || unknownText };
  },
};
