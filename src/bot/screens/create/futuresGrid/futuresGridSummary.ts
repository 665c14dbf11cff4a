import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { sentNumber, type Summary } from '@/bot/create/summary';
import { type EstimatedSplit, sharesOf } from '@/bot/futuresGrid/estimatedSplit';
import { stopsOf } from '@/bot/futuresGrid/fieldTexts';
import { riskNotes } from '@/bot/futuresGrid/riskNotes';
import { type LiquidationPrices, liquidationsFor } from '@/bot/futuresGrid/shownLiquidation';
import { isPositive } from '@/bot/isPositive';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { CateType, GridFuturesCustomType, StopSellModel } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

interface Pair {
  symbol: ExchangeSymbol;
  /** By whose name and decimals the pair is shown. */
  shown: ExchangeSymbol;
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

/** At what a new bot ends, with all that was chosen for that. Where it counts in a coin, it can pay dollars instead. */
export const sentStops = (grid: FuturesGridOrder, { quote, quoteDisplay }: ExchangeSymbol) => {
  const { takeProfit, stopLoss } = stopsOf(grid, $num);
  const whole = (text: string, delay?: number, sellModel?: string) => {
    const lasting =
      text && delay ? $st('grid_create_stop_after', { price: text, seconds: String(delay) }) : text;
    if (!text || quote === 'USDT') return lasting;
    const coin = sellModel === StopSellModel.TO_USDT ? 'USDT' : quoteDisplay;
    return `${lasting} · ${$st('futures_grid_stop_paid', { coin })}`;
  };
  return {
    takeProfit: whole(takeProfit, grid.profitStopDelay, grid.profit_stop_sell_model),
    stopLoss: whole(stopLoss, grid.lossStopDelay, grid.loss_stop_sell_model),
  };
};

/** The request of a futures grid, read as the bot that it makes: so it is shown as the running bot will be. */
export const futuresGridSummary = (
  { gridProParam: sent = {} }: OrderRequest,
  { symbol, shown }: Pair,
  {
    liquidation,
    liquidationPrices,
    split,
  }: { liquidation?: string; liquidationPrices?: LiquidationPrices; split?: EstimatedSplit } = {},
): Summary => {
  const grid = convertFuturesGrid(sent, symbol);
  const isHedged = grid.customType === GridFuturesCustomType.hedging;
  // Fully hedged grids never trade: their range has no meaning.
  const isStill = sent.cate_type === CateType.FULLY_HEDGING;
  const hedge = isStill ? 'fully_hedging' : 'hedging';
  const direction = isHedged ? hedge : grid.trendForUI;
  const inQuote = (value: unknown) => sentNumber(value, { precision: 8, coin: symbol.quoteDisplay });
  const price = (value?: Numeric) => $num(value, priceFormat(shown));
  const withCoin = (value?: Numeric) =>
    isPositive(value) ? `${price(value)} ${shown.quoteDisplay}` : undefined;
  const { takeProfit, stopLoss } = sentStops(grid, symbol);
  const notes = () => {
    // Hedged grids can't be liquidated: they owe no more than they hold.
    if (isHedged) return [];
    if (sent.bonus_id) return [$st('bonus_grid_risk')];
    const prices = liquidationPrices ? liquidationsFor(grid.trendForUI, liquidationPrices) : [];
    return riskNotes(prices, Boolean(stopLoss));
  };
  return {
    parts: partsOf(split),
    rows: [
      {
        title: $st('futures_grid_direction'),
        value: $st(`futures_grid_${direction}`),
      },
      { about: 'invested', title: $st('bot_grid_confirm_invest'), value: inQuote(sent.quote_investment) },
      {
        about: 'margin',
        title: $st('grid_futures_dynamic_margin'),
        value: inQuote(sent.extra_margin_amount),
      },
      { about: 'leverage', title: $st('bot_leverage_title'), value: `${String(sent.leverage)}x` },
      {
        about: 'range',
        title: $st('bot_grid_confirm_range'),
        value: isStill
          ? undefined
          : `${price(grid.lowForUI)} – ${price(grid.highForUI)} ${shown.quoteDisplay}`,
      },
      { title: $st('bot_grid_confirm_count'), value: isStill ? undefined : String(grid.number) },
      { title: $st('futures_grid_liquidation'), value: liquidation },
      { about: 'trigger', title: $st('bot_grid_confirm_trigger'), value: withCoin(grid.conditionForUI) },
      {
        title: $st('futures_grid_moving'),
        value: sent.moving_indicator_type ? $st('futures_grid_moving_on') : undefined,
      },
      { title: $st('slippage_limit'), value: sentNumber(sent.slippage, { style: 'percent', precision: 2 }) },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    notes: notes(),
  };
};
