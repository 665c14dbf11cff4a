import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import type { Summary } from '@/bot/create/summary';
import { getTPOrSLStr } from '@/bot/futuresGrid/preview/fieldTexts';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { GridFuturesCustomType } from '@/trade_api/botTerms';
import type { OrderRequest } from '@/trade_api/bots/createOrder';
import { textOf } from '@/trade_api/orders/fields';
import { convertFuturesGrid } from '@/trade_api/orders/kinds/futuresGrids';

interface Pair {
  symbol: ExchangeSymbol;
  /** By whose name and decimals the pair is shown. */
  shown: ExchangeSymbol;
}

const write = (value: Numeric | null | undefined, options?: NumOptions) =>
  formatNumber(value, localeData.read().locale, options);

/** The request of a futures grid, read as the bot that it makes: so it is shown as the running bot will be. */
export const futuresGridSummary = (
  { gridProParam: sent = {} }: OrderRequest,
  { symbol, shown }: Pair,
  liquidation: string | undefined,
): Summary => {
  const grid = convertFuturesGrid(sent, symbol);
  const isHedged = grid.customType === GridFuturesCustomType.hedging;
  const inQuote = (value: unknown) =>
    isPositive(textOf(value)) ? write(textOf(value), { precision: 8, coin: symbol.quoteDisplay }) : undefined;
  const price = (value?: Numeric) => write(value, { precision: shown.precision, subscriptZeros: true });
  const withCoin = (value?: Numeric) =>
    isPositive(value) ? `${price(value)} ${shown.quoteDisplay}` : undefined;
  const stop = { trend: grid.trendForUI, precision: shown.precision, $num: write };
  const takeProfit = getTPOrSLStr({
    ...stop,
    type: 'tp',
    stopType: grid.profit_stop_type,
    triggeredValue: grid.trailing_for_ui,
    limitPrice: grid.profit_stop_limit_price_for_ui,
  });
  const stopLoss = getTPOrSLStr({
    ...stop,
    type: 'sl',
    stopType: grid.loss_stop_type,
    triggeredValue: grid.stop_for_ui,
    triggeredHighValue: grid.stopHighForUI,
    limitPrice: grid.loss_stop_limit_price_for_ui,
    limitHighPrice: grid.loss_stop_limit_high_price_for_ui,
  });
  return {
    rows: [
      {
        title: $st('futures_grid_direction'),
        value: $st(`futures_grid_${isHedged ? 'hedging' : grid.trendForUI}`),
      },
      { title: $st('bot_grid_confirm_invest'), value: inQuote(sent.quote_investment) },
      { title: $st('grid_futures_dynamic_margin'), value: inQuote(sent.extra_margin_amount) },
      { title: $st('bot_leverage_title'), value: `${String(sent.leverage)}x` },
      {
        title: $st('bot_grid_confirm_range'),
        value: `${price(grid.lowForUI)} – ${price(grid.highForUI)} ${shown.quoteDisplay}`,
      },
      { title: $st('bot_grid_confirm_count'), value: String(grid.number) },
      { title: $st('futures_grid_liquidation'), value: liquidation },
      { title: $st('bot_grid_confirm_trigger'), value: withCoin(grid.conditionForUI) },
      {
        title: $st('futures_grid_moving'),
        value: sent.moving_indicator_type ? $st('futures_grid_moving_on') : undefined,
      },
      { title: $st('trade_take_profit'), value: takeProfit },
      { title: $st('trade_stop_loss'), value: stopLoss },
    ],
    // A hedged one owes no more than it holds: there is nothing to be liquidated.
    notes: isHedged ? [] : [$st('futures_grid_risk'), ...(stopLoss ? [] : [$st('futures_grid_no_stop')])],
  };
};
