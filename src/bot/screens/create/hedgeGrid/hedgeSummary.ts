import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { Summary } from '@/bot/create/summary';
import { type LiquidationPrices, liquidationsFor } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { stopLossPrices } from '@/bot/futuresGrid/stopTexts';
import { GridTradingCalcProfitPerGrid, profitPerGridText } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { convertFuturesGrid } from '@/bot/read/futuresGridRecord';
import { convertHedgeGrid, type HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { formatSentStops } from '@/bot/screens/create/futuresGrid/futuresGridSummary';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Settings of a hedge bot, which consists of a long and a short futures grid. The user confirms them before the bot is created, and
 * the page of the running bot shows them, too. They are read from the fields of the request, which the record of a bot has as well.
 */
export const hedgeSummary = (
  { gridProParam: fields = {} }: OrderRequest,
  symbol: ExchangeSymbol,
  {
    liquidation,
    liquidationPrices,
    warning,
    fee,
  }: {
    /** Displayed text for the liquidation prices. */
    liquidation: string | undefined;
    /** Only for a new bot, whose confirmation says how far the price is from its liquidation. */
    liquidationPrices?: LiquidationPrices;
    /** Additional note, or empty. */
    warning: string;
    /** Fee rate as a fraction. */
    fee?: string;
  },
): Summary => {
  const hedge = convertHedgeGrid(fields, symbol);
  const coin = symbol.quoteDisplay;
  const price = (value?: Numeric) => $num(value, priceFormat(symbol));
  /** Profit per grid. Not shown if the fee rate is unknown. */
  const profitOf = ({ high, low, number, gridType = 'arithmetic' }: HedgeSideRecord) => {
    const range = { top: String(high), bottom: String(low), count: Number(number), gridType };
    return fee && profitPerGridText(GridTradingCalcProfitPerGrid(range, fee));
  };
  const grids = hedgeSides.flatMap((side) => {
    const grid = hedge[side];
    const name = $st(hedgeSideNames[side]);
    return grid ? [{ grid, name }] : [];
  });
  const margin = {
    title: $st('grid_futures_dynamic_margin'),
    amount: new SafeDecimal(String(fields.extra_margin_amount ?? 0)),
  };
  const shares = [
    ...grids.map(({ grid, name }) => ({ title: name, amount: new SafeDecimal(grid.initQuoteAmount) })),
    ...(margin.amount.greaterThan(0) ? [margin] : []),
  ];
  const total = shares.reduce((sum, { amount }) => sum.plus(amount), new SafeDecimal(0));
  // The hedge also has a take-profit and a stop-loss for the whole bot, which are parsed and displayed like those of a single grid.
  // Without a direction, that grid would count as neutral, and show two stop-loss prices. "long" shows the only one.
  const stops = { ...convertFuturesGrid(fields, symbol), trendForUI: GridFuturesTrend.long };
  const { takeProfit, stopLoss } = formatSentStops(stops, symbol);
  return {
    parts: shares.map(({ title, amount }) => ({ title, share: amount.div(total).toNumber() })),
    // `about` identifies a setting for the page of the running bot, which adds the action that changes it.
    rows: [
      ...grids.flatMap(({ grid, name }): Summary['rows'] => [
        {
          about: 'invested',
          title: name,
          value: `${$num(grid.initQuoteAmount, { precision: 8, coin })} · ${$num(grid.leverage, { precision: 0 })}x`,
        },
        {
          about: 'tradeRange',
          title: $st('hedge_grid_range_of', { name }),
          value: `${price(grid.low)} – ${price(grid.high)} · ${$st('hedge_grid_count', { count: Number(grid.number) })}`,
        },
        {
          title: $st('hedge_grid_spacing_of', { name }),
          value: $st(grid.gridType === 'arithmetic' ? 'grid_arithmetic_interval' : 'grid_geometric_interval'),
        },
        { title: $st('hedge_grid_profit_of', { name }), value: profitOf(grid) || undefined },
      ]),
      {
        about: 'margin',
        title: margin.title,
        value: isPositive(margin.amount) ? $num(margin.amount, { precision: 8, coin }) : undefined,
      },
      { about: 'liquidation', title: $st('futures_grid_liquidation'), value: liquidation },
      { about: 'stop', title: $st('trade_take_profit'), value: takeProfit },
      { about: 'stop', title: $st('trade_stop_loss'), value: stopLoss },
    ],
    notes: warning ? [warning] : [],
    risk: liquidationPrices && {
      coin: symbol.baseDisplay,
      // Like neutral grids, hedges can be liquidated in both directions.
      liquidation: liquidationsFor(GridFuturesTrend.no_trend, liquidationPrices),
      stopLoss: stopLoss ? { prices: stopLossPrices(stops), text: stopLoss } : undefined,
    },
  };
};
