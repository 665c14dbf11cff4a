import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { type LiquidationPrices, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { type EstimatedSplit, sharesOf } from '@/bot/futuresGrid/estimatedSplit';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { stopsOf } from '@/bot/futuresGrid/stopLevelTexts';
import { stopLossPrices } from '@/bot/futuresGrid/stopTexts';
import { isPositive } from '@/bot/isPositive';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/gridFields';
import { gridTypeText } from '@/bot/screens/create/grid/gridSummary';
import { CateType, StopSellModel } from '@/bot/terms';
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

/** Displayed direction, such as "Rising". A grid that only shorts coins that it also holds is "Hedged" instead. */
const directionText = (grid: FuturesGridOrder, isFullyHedged: boolean): string | undefined => {
  if (grid.isTrendUnknown) return undefined;
  if (!isCoveredByCoins(grid)) return $st(`futures_grid_${grid.trendForUI}`);
  return $st(isFullyHedged ? 'futures_grid_fully_hedging' : 'futures_grid_hedging');
};

interface Estimates {
  /** Text for the row with the liquidation price. */
  liquidation?: string;
  /** Liquidation prices as values, to warn about the risk. */
  liquidationPrices?: LiquidationPrices;
  split?: EstimatedSplit;
}

/** Warns about what the user can lose. `risk` says at which prices the grid would end with a loss. */
const warningsOf = (
  grid: FuturesGridOrder,
  {
    isPaidWithBonus,
    stopLoss,
    coin,
    liquidationPrices,
  }: { isPaidWithBonus: boolean; stopLoss: string; coin: string } & Pick<Estimates, 'liquidationPrices'>,
): Pick<Summary, 'notes' | 'risk'> => {
  // Such a grid can't be liquidated.
  if (isCoveredByCoins(grid)) return { notes: [] };
  // Losses are taken from the bonus, not from the user's money.
  if (isPaidWithBonus) return { notes: [$st('bonus_grid_risk')] };
  if (!liquidationPrices) return { notes: [] };
  return {
    notes: [],
    risk: {
      coin,
      liquidation: liquidationsFor(grid.trendForUI, liquidationPrices),
      stopLoss: stopLoss ? { prices: stopLossPrices(grid), text: stopLoss } : undefined,
    },
  };
};

/** Summary of a futures grid for the confirmation. The request is parsed like a running bot, to display the same values. */
export const futuresGridSummary = (
  { gridProParam: request = {} }: OrderRequest,
  { symbol, displayedPair }: Pair,
  { liquidation, liquidationPrices, split }: Estimates = {},
): Summary => {
  const grid = convertFuturesGrid(request, symbol);
  const investedAmount = (value: unknown) =>
    formatRequestNumber(value, { precision: 8, coin: symbol.quoteDisplay });
  const priceCoin = displayedPair.quoteDisplay;
  const price = (value?: Numeric) => $num(value, priceFormat(displayedPair));
  const { takeProfit, stopLoss } = formatSentStops(grid, symbol);
  // Fully hedged grids sell futures for all of their coins and never trade, so their range and levels have no meaning.
  const isFullyHedged = request.cate_type === CateType.FULLY_HEDGING;
  // Hedged grids have this trend, too, but are displayed as hedged, not as short.
  const isShort = grid.trendForUI === 'short' && !isCoveredByCoins(grid);
  return {
    parts: partsOf(split),
    // `about` links a row to the action that changes the setting of a running bot. Rows without a value are hidden.
    rows: [
      { title: $st('futures_grid_direction'), value: directionText(grid, isFullyHedged) },
      {
        about: 'invested',
        title: $st('bot_grid_confirm_invest'),
        value: investedAmount(request.quote_investment),
      },
      {
        about: 'margin',
        title: $st('grid_futures_dynamic_margin'),
        value: investedAmount(request.extra_margin_amount),
      },
      { about: 'leverage', title: $st('bot_leverage_title'), value: `${String(request.leverage)}x` },
      ...(isFullyHedged
        ? []
        : [
            {
              about: 'range' as const,
              title: $st('bot_grid_confirm_range'),
              value: `${price(grid.lowForUI)} – ${price(grid.highForUI)} ${priceCoin}`,
            },
            { title: $st('bot_grid_confirm_count'), value: String(grid.number) },
            { title: $st('grid_type_title'), value: gridTypeText(request.grid_type) },
          ]),
      { about: 'liquidation', title: $st('futures_grid_liquidation'), value: liquidation },
      {
        about: 'trigger',
        title: $st('bot_grid_confirm_trigger'),
        value: isPositive(grid.conditionForUI) ? `${price(grid.conditionForUI)} ${priceCoin}` : undefined,
      },
      {
        title: $st(isShort ? 'futures_grid_moving_down' : 'futures_grid_moving'),
        value: hasMovingRange(request) ? $st('futures_grid_moving_on') : undefined,
      },
      {
        title: $st('slippage_limit'),
        value: formatRequestNumber(request.slippage, { style: 'percent', precision: 2 }),
      },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    ...warningsOf(grid, {
      isPaidWithBonus: Boolean(request.bonus_id),
      stopLoss,
      coin: displayedPair.baseDisplay,
      liquidationPrices,
    }),
  };
};
