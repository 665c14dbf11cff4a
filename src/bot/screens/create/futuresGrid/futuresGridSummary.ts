import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { type LiquidationPrices, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { type EstimatedSplit, sharesOf } from '@/bot/futuresGrid/estimatedSplit';
import { stopsOf } from '@/bot/futuresGrid/fieldTexts';
import { stopLossPrices } from '@/bot/futuresGrid/stopTexts';
import { isPositive } from '@/bot/isPositive';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import { gridTypeText } from '@/bot/screens/create/grid/gridSummary';
import { CateType, GridFuturesCustomType, StopSellModel } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

interface Pair {
  /** The traded pair. The investment is in its quote coin. */
  symbol: ExchangeSymbol;
  /**
   * All prices are displayed for this pair, in its quote coin. Differs from `symbol` only for coin-margined pairs:
   * "USDT.PERP/BTC" is traded, "BTC/USDT" displayed.
   */
  displayedPair: ExchangeSymbol;
}

const partsOf = (split?: EstimatedSplit): Summary['parts'] => {
  if (!split) return undefined;
  const { position, orders, margin } = sharesOf(split);
  return [
    { title: $st('futures_grid_split_position'), share: position },
    { title: $st('futures_grid_split_orders'), share: orders },
    { title: $st('grid_futures_dynamic_margin'), share: margin },
  ];
};

/**
 * Formats the take-profit and stop-loss of a new bot with all their settings: price, delay and payout coin. Bots that are funded in
 * USDT always pay out USDT, so their texts omit the coin.
 */
export const formatSentStops = (grid: FuturesGridOrder, { quote, quoteDisplay }: ExchangeSymbol) => {
  const { takeProfit, stopLoss } = stopsOf(grid, $num);
  const stopText = (text: string, delay?: number, sellModel?: string) => {
    if (!text) return text;
    const textWithDelay = delay
      ? $st('grid_create_stop_after', { price: text, seconds: String(delay) })
      : text;
    if (quote === 'USDT') return textWithDelay;
    const coin = sellModel === StopSellModel.TO_USDT ? 'USDT' : quoteDisplay;
    return `${textWithDelay} · ${$st('futures_grid_stop_paid', { coin })}`;
  };
  return {
    takeProfit: stopText(takeProfit, grid.profitStopDelay, grid.profit_stop_sell_model),
    stopLoss: stopText(stopLoss, grid.lossStopDelay, grid.loss_stop_sell_model),
  };
};

/**
 * Summary of a futures grid for the confirmation. The request is parsed like a running bot, to display the same values.
 * `liquidation` is the text of a row. `liquidationPrices` are the values for `risk`, which says what can end the bot with a loss.
 */
export const futuresGridSummary = (
  { gridProParam: request = {} }: OrderRequest,
  { symbol, displayedPair }: Pair,
  {
    liquidation,
    liquidationPrices,
    split,
  }: { liquidation?: string; liquidationPrices?: LiquidationPrices; split?: EstimatedSplit } = {},
): Summary => {
  const grid = convertFuturesGrid(request, symbol);
  // Hedged grids can't be liquidated, as their coins cover the short position.
  const isHedged = grid.customType === GridFuturesCustomType.hedging;
  // Fully hedged grids never trade: their range has no meaning.
  const isFullyHedged = request.cate_type === CateType.FULLY_HEDGING;
  const hedgeType = isFullyHedged ? 'fully_hedging' : 'hedging';
  // End of the text id: hedged grids show the kind of hedge instead of "long" or "short".
  const direction = isHedged ? hedgeType : grid.trendForUI;
  const inQuote = (value: unknown) => formatRequestNumber(value, { precision: 8, coin: symbol.quoteDisplay });
  const price = (value?: Numeric) => $num(value, priceFormat(displayedPair));
  const withCoin = (value?: Numeric) =>
    isPositive(value) ? `${price(value)} ${displayedPair.quoteDisplay}` : undefined;
  const { takeProfit, stopLoss } = formatSentStops(grid, symbol);
  // Losses of a bot that was paid with a bonus are taken from the bonus, not from the user's money.
  const isPaidWithBonus = Boolean(request.bonus_id);
  const canLoseOwnMoney = !isHedged && !isPaidWithBonus;
  return {
    parts: partsOf(split),
    // `about` links a row to the action that changes the setting of a running bot. Rows without a value are hidden.
    rows: [
      {
        title: $st('futures_grid_direction'),
        value: grid.isTrendUnknown ? undefined : $st(`futures_grid_${direction}`),
      },
      { about: 'invested', title: $st('bot_grid_confirm_invest'), value: inQuote(request.quote_investment) },
      {
        about: 'margin',
        title: $st('grid_futures_dynamic_margin'),
        value: inQuote(request.extra_margin_amount),
      },
      { about: 'leverage', title: $st('bot_leverage_title'), value: `${String(request.leverage)}x` },
      {
        about: 'range',
        title: $st('bot_grid_confirm_range'),
        value: isFullyHedged
          ? undefined
          : `${price(grid.lowForUI)} – ${price(grid.highForUI)} ${displayedPair.quoteDisplay}`,
      },
      { title: $st('bot_grid_confirm_count'), value: isFullyHedged ? undefined : String(grid.number) },
      {
        title: $st('grid_type_title'),
        value: isFullyHedged ? undefined : gridTypeText(request.grid_type),
      },
      { about: 'liquidation', title: $st('futures_grid_liquidation'), value: liquidation },
      { about: 'trigger', title: $st('bot_grid_confirm_trigger'), value: withCoin(grid.conditionForUI) },
      {
        title: $st(direction === 'short' ? 'futures_grid_moving_down' : 'futures_grid_moving'),
        value: hasMovingRange(request) ? $st('futures_grid_moving_on') : undefined,
      },
      {
        title: $st('slippage_limit'),
        value: formatRequestNumber(request.slippage, { style: 'percent', precision: 2 }),
      },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    notes: isPaidWithBonus && !isHedged ? [$st('bonus_grid_risk')] : [],
    risk:
      canLoseOwnMoney && liquidationPrices
        ? {
            coin: displayedPair.baseDisplay,
            liquidation: liquidationsFor(grid.trendForUI, liquidationPrices),
            stopLoss: stopLoss ? { prices: stopLossPrices(grid), text: stopLoss } : undefined,
          }
        : undefined,
  };
};
