import { $st, type PlainMessageId } from '@/base/texts/translate';
import { BotOrderCloseModel, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formTermsOf } from '@/bot/create/formTerms';
import { formatRequestNumber, formatRequestPrice, isOutside, type Summary } from '@/bot/create/summary';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { type GridForm, startPriceOf } from '@/bot/grid/gridForm';
import { isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import { type LoanGridForm, loanGridLiquidationPrice } from '@/bot/loanGrid/loanGridForm';
import { hasMovingRange } from '@/bot/read/gridFields';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Fields } from '@/network/request/requests';
import { investmentParts, withCollateral } from './investmentParts';

const num = (value: unknown, decimals: number, coin?: string) =>
  formatRequestNumber(value, { precision: decimals, coin });

const gridTypes: Partial<Record<string, PlainMessageId>> = {
  geometric: 'grid_geometric_interval',
  arithmetic: 'grid_arithmetic_interval',
};

const directions: Partial<Record<string, PlainMessageId>> = {
  [GridFuturesTrend.long]: 'bot_card_long',
  [GridFuturesTrend.short]: 'bot_card_short',
};

/** Name of the spacing between the levels. Undefined if it is missing. */
export const gridTypeText = (type: unknown): string | undefined => {
  const text = gridTypes[toOptionalText(type) ?? ''];
  return text && $st(text);
};

/** Option to keep the coins after a stop. A bot with a loan first sells as many as it needs to repay it. */
export const keptCoinsText = (hasLoan: boolean): string =>
  [$st('grid_create_close_keep'), ...(hasLoan ? [$st('bot_close_after_loan')] : [])].join(' · ');

/** Adds to a stop what the bot then does with its coins. Selling them is the default, and not mentioned. */
export const withCoinsAfterStop = (stop: string, closeModel: unknown, hasLoan = false): string => {
  if (closeModel === BotOrderCloseModel.NOT_SELL) return `${stop} · ${keptCoinsText(hasLoan)}`;
  return closeModel === BotOrderCloseModel.TO_USDT
    ? `${stop} · ${$st('grid_create_close_quote', { coin: 'USDT' })}`
    : stop;
};

type Row = Summary['rows'][number];

/** How a grid borrows funds: 'loan' if it only trades with the loan, 'whole' if also with the user's own funds. */
const loanTypeOf = (fields: Fields) => formTermsOf(toOptionalText(fields.type)).borrows;

const leverageRowsOf = (fields: Fields): Row[] => {
  const loanType = loanTypeOf(fields);
  // Grids that borrow nothing always send a leverage of 1.
  if (!loanType) return [];
  const value = num(fields.leverage, 2)?.concat('x');
  return loanType === 'loan'
    ? [{ title: $st('word_loan'), value }]
    : [{ about: 'leverage', title: $st('bot_leverage_title'), value }];
};

const rangeRowOf = (fields: Fields, symbol: ExchangeSymbol): Row => {
  const limits = [formatRequestPrice(fields.bottom, symbol), formatRequestPrice(fields.top, symbol)].filter(
    (limit) => limit !== undefined,
  );
  const value = limits.length ? `${limits.join(' – ')} ${symbol.quoteDisplay}` : '';
  // Infinity grids have no upper limit, and can't change the lower one.
  if (limits.length === 1) return { title: $st('bot_card_low'), value };
  return { about: 'range', title: $st('bot_grid_confirm_range'), value };
};

/** Take-profit or stop-loss with all its settings. */
const stopText = (fields: Fields, name: 'profit' | 'loss', symbol: ExchangeSymbol): string | undefined => {
  const kind = fields[`${name}_stop_type`];
  // A price or, depending on `kind`, the profit at which the bot stops.
  const level = fields[`${name}_stop`];
  const text =
    isProfitStop(kind) && Number(level)
      ? profitStops[kind].text(toOptionalText(level) ?? '', symbol.quoteDisplay)
      : formatRequestPrice(level, symbol, symbol.quoteDisplay);
  if (!text) return undefined;
  const delay = fields[`${name}_stop_delay`];
  const textWithDelay = isPositive(toOptionalText(delay))
    ? $st('grid_create_stop_after', { price: text, seconds: String(delay) })
    : text;
  const hasLoan = loanTypeOf(fields) !== undefined;
  return withCoinsAfterStop(textWithDelay, fields[`close_sell_model_${name}_stop`], hasLoan);
};

/**
 * Rows for the fields in the request of a spot grid. Those without a value are not shown. `about` names the setting of a row, so
 * that the page of a running bot can offer to change it.
 */
export const gridRows = (
  { gridProParam: fields = {} }: OrderRequest,
  symbol: ExchangeSymbol,
): Summary['rows'] => {
  const { baseDisplay, quoteDisplay, amount } = symbol;
  const price = (value: unknown) => formatRequestPrice(value, symbol, quoteDisplay);
  const invested = [
    num(fields.base_total_investment, amount, baseDisplay),
    num(fields.quote_total_investment, 8, quoteDisplay),
  ].filter((part) => part !== undefined);
  const direction = directions[toOptionalText(fields.trend) ?? ''];
  return [
    { about: 'invested', title: $st('bot_grid_confirm_invest'), value: invested.join(' + ') },
    {
      title: $st('martingale_direction'),
      // Records without a known direction have `no_trend`.
      value: direction && $st(direction),
    },
    ...leverageRowsOf(fields),
    rangeRowOf(fields, symbol),
    { title: $st('bot_grid_confirm_count'), value: num(fields.row, 0) },
    {
      title: $st('grid_type_title'),
      value: gridTypeText(fields.grid_type),
    },
    {
      title: $st('futures_grid_moving'),
      value: hasMovingRange(fields) ? $st('futures_grid_moving_on') : undefined,
    },
    {
      title: $st('infinity_profit'),
      value: formatRequestNumber(fields.profit_per_grid, { style: 'percent', precision: 2 }),
    },
    { about: 'trigger', title: $st('bot_grid_confirm_trigger'), value: price(fields.condition) },
    {
      about: 'openingLimit',
      title: $st('grid_create_opening_limit'),
      value: price(fields.open_position_buy_limit ?? fields.open_position_sell_limit),
    },
    {
      title: $st('slippage_limit'),
      value: formatRequestNumber(fields.slippage, { style: 'percent', precision: 2 }),
    },
    { about: 'stop', title: $st('trade_take_profit'), value: stopText(fields, 'profit', symbol) },
    { about: 'stop', title: $st('trade_stop_loss'), value: stopText(fields, 'loss', symbol) },
  ];
};

/** Returns a warning for bots without a stop-loss, and an empty list for others. */
export const noStopNote = ({ gridProParam: fields }: OrderRequest): string[] => {
  // Levels of a profit-based stop-loss are negative, so any number except 0 is a stop-loss.
  return Number(fields?.loss_stop) ? [] : [$st('bot_grid_confirm_no_stop')];
};

/** Returns a note for grids that start outside their range, and an empty list for others. */
export const rangeNote = (
  form: Pick<GridForm, 'triggerPrice' | 'currentPrice' | 'top' | 'bottom'>,
): string[] => (isOutside(startPriceOf(form), form) ? [$st('bot_grid_confirm_waits')] : []);

/** Summary of a spot grid for the confirmation. */
export const gridSummary = (request: OrderRequest, form: GridForm): Summary => ({
  startPrice: startPriceOf(form),
  rows: gridRows(request, form.symbol),
  notes: [...rangeNote(form), ...noStopNote(request)],
  parts: investmentParts(form),
});

/** Summary of a grid that trades with borrowed funds, including its liquidation price. */
export const loanGridSummary = (request: OrderRequest, form: LoanGridForm): Summary => {
  // The summary shows how the traded funds are split into coins. With 100 USDT and a leverage of 2, these are 200 USDT.
  const tradedFunds = new SafeDecimal(form.invest).times(form.leverageRate).toFixed();
  const { rows, parts, ...summary } = gridSummary(request, { ...form, invest: tradedFunds });
  // Loan grids hold the user's own funds as collateral, in addition to the traded ones.
  const hasCollateral = formTermsOf(form.botType).borrows === 'loan';
  const liquidation = loanGridLiquidationPrice(form);
  const stopPrice = toOptionalText(request.gridProParam?.loss_stop);
  const liquidationText = liquidationPriceText(
    liquidation,
    (price) => formatRequestPrice(price, form.symbol, form.symbol.quoteDisplay) ?? '--',
  );
  return {
    ...summary,
    parts: hasCollateral ? withCollateral(parts, form) : parts,
    rows: [
      ...rows,
      { about: 'liquidation', title: $st('martingale_ladder_liquidation'), value: liquidationText },
    ],
    risk: {
      coin: form.symbol.baseDisplay,
      liquidation: [liquidation],
      stopLoss: isPositive(stopPrice) ? { prices: [stopPrice] } : undefined,
    },
    notes: [...rangeNote(form), $st('grid_create_loan_risk')],
  };
};
