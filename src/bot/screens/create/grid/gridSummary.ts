import { $st, type PlainMessageId } from '@/base/texts/translate';
import { BotOrderCloseModel, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formTermsOf } from '@/bot/create/formTerms';
import { formatRequestNumber, formatRequestPrice, isOutside, type Summary } from '@/bot/create/summary';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { type GridForm, startPriceOf } from '@/bot/grid/gridForm';
import { isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import { type LoanGridForm, loanGridLiquidationPrice } from '@/bot/loanGrid/request';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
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

/**
 * Rows for the fields in the request of a spot grid. Those without a value are not shown. `about` names the setting of a row, so
 * that the page of a running bot can offer to change it.
 */
export const gridRows = (
  { gridProParam: fields = {} }: OrderRequest,
  symbol: ExchangeSymbol,
): Summary['rows'] => {
  const { baseDisplay, quoteDisplay, amount } = symbol;
  const { borrows } = formTermsOf(toOptionalText(fields.type));
  const price = (value: unknown) => formatRequestPrice(value, symbol, quoteDisplay);
  const invested = [
    num(fields.base_total_investment, amount, baseDisplay),
    num(fields.quote_total_investment, 8, quoteDisplay),
  ].filter((part) => part !== undefined);
  const range = [formatRequestPrice(fields.bottom, symbol), formatRequestPrice(fields.top, symbol)].filter(
    (part) => part !== undefined,
  );
  // Infinity grids have no upper limit.
  const isInfinityGrid = range.length === 1;
  const stopText = (name: 'profit' | 'loss') => {
    const kind = fields[`${name}_stop_type`];
    // A price or, depending on `kind`, the profit at which the bot stops.
    const level = fields[`${name}_stop`];
    const delay = fields[`${name}_stop_delay`];
    const text =
      isProfitStop(kind) && Number(level)
        ? profitStops[kind].text(toOptionalText(level) ?? '', quoteDisplay)
        : price(level);
    if (!text) return undefined;
    const textWithDelay = isPositive(toOptionalText(delay))
      ? $st('grid_create_stop_after', { price: text, seconds: String(delay) })
      : text;
    const closeModel = fields[`close_sell_model_${name}_stop`];
    return withCoinsAfterStop(textWithDelay, closeModel, borrows !== undefined);
  };
  const { leverage, profit_per_grid: profit } = fields;
  const direction = directions[toOptionalText(fields.trend) ?? ''];
  return [
    { about: 'invested', title: $st('bot_grid_confirm_invest'), value: invested.join(' + ') },
    {
      title: $st('martingale_direction'),
      // Records without a known direction have `no_trend`.
      value: direction && $st(direction),
    },
    {
      // With a loan, the leverage refers to the loan only.
      about: borrows === 'loan' ? undefined : 'leverage',
      title: $st(borrows === 'loan' ? 'word_loan' : 'bot_leverage_title'),
      // Grids that borrow nothing always send a leverage of 1, which is not displayed.
      value: borrows && num(leverage, 2)?.concat('x'),
    },
    {
      // Infinity grids can't change their lower limit.
      about: isInfinityGrid ? undefined : 'range',
      title: $st(isInfinityGrid ? 'bot_card_low' : 'bot_grid_confirm_range'),
      value: range.length ? `${range.join(' – ')} ${quoteDisplay}` : '',
    },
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
      value: formatRequestNumber(profit, { style: 'percent', precision: 2 }),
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
    {
      about: 'stop',
      title: $st('trade_take_profit'),
      value: stopText('profit'),
    },
    {
      about: 'stop',
      title: $st('trade_stop_loss'),
      value: stopText('loss'),
    },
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
  startsAt: startPriceOf(form),
  rows: gridRows(request, form.symbol),
  notes: [...rangeNote(form), ...noStopNote(request)],
  parts: investmentParts(form),
});

/** Summary of a grid with a loan, including its liquidation price. */
export const loanGridSummary = (request: OrderRequest, form: LoanGridForm): Summary => {
  // `invest` contains only the user's own funds, but the summary shows how the traded funds are split into coins. With 100 USDT
  // and a leverage of 2, both types trade 200: a leverage grid the 100 and a loan of 100, and a loan grid a loan of 200, for
  // which the 100 are only the collateral.
  const tradedForm = { ...form, invest: new SafeDecimal(form.invest).times(form.leverageRate).toFixed() };
  const { rows, parts, ...summary } = gridSummary(request, tradedForm);
  const isLoan = formTermsOf(form.botType).borrows === 'loan';
  const liquidation = loanGridLiquidationPrice(form);
  const stopPrice = toOptionalText(request.gridProParam?.loss_stop);
  const liquidationText = liquidationPriceText(
    liquidation,
    (price) => formatRequestPrice(price, form.symbol, form.symbol.quoteDisplay) ?? '--',
  );
  return {
    ...summary,
    parts: isLoan ? withCollateral(parts, form) : parts,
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
