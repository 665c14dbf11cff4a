import { map, type Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { displayedPairOf } from '@/bot/read/futuresGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { coinName } from '@/market/pair/coinName';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type RecordPage, toPage } from './recordPage';
import { getCopyBotOrderOperationList } from './recordRequests';

/** A change that a leader made to a bot. */
export interface Operation {
  action: string;
  /** Milliseconds. */
  time: number;
  /** Whether the copy followed the change. Undefined for the leader's own bot, and if unknown. */
  isFollowed?: boolean;
  /** New values, if known. */
  params: Data;
}

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;
/** Changed prices: a list, or a single one. */
const priceEntriesOf = (params: Data): readonly Data[] =>
  params.list === undefined ? [params] : toRecordList(params.list);

/** The leader has changed the price at which a waiting bot starts. The same action changes stops. */
const changesStartPrice = (params: Data): boolean =>
  priceEntriesOf(params).some(({ type }) => type === triggerPrice);

const toOperation = ({ action, create_time, status, params }: Data): Operation => ({
  // `nameOfOperation` doesn't get `params` here, and would call a start price a stop.
  action: changesStartPrice(toRecordOrEmpty(params)) ? '' : (toOptionalText(action) ?? ''),
  time: toTimestamp(create_time),
  isFollowed: status === undefined ? undefined : status === 'success',
  params: {},
});

/** Converts an entry in the log of a published bot, which has other field names. */
const fromLog = ({ timestamp, payload }: Data): Operation => {
  const params: Data = isRecord(payload) ? payload : {};
  return { action: toOptionalText(params.action) ?? '', time: toTimestamp(timestamp), params };
};

/** Changes by the leader: from the log of a published bot, or from the records of the user's copy. */
export const operations = (
  { id, orderType, isPublished }: ExchangeOrder,
  page_token?: string,
): Observable<RecordPage<Operation>> =>
  getCopyBotOrderOperationList({
    orderId: id,
    orderType,
    isPublished,
    ...omitEmptyFields({ page_token }),
  }).pipe(map(isPublished ? toPage(fromLog, 'list') : toPage(toOperation)));

/** Names by the server's `action`. All other actions are called "Other settings". */
const operationNames: Partial<Record<string, PlainMessageId>> = {
  open_strategy: 'bot_operation_strategy',
  // Copies record the start and end of the leader's strategies under these names.
  start: 'bot_operation_strategy',
  end: 'bot_records_closed',
  trigger_price: 'bot_operation_stops',
  reduce: 'fund_records_reduce',
  pause: 'bot_operation_pause',
  resume: 'bot_operation_resume',
  update_portfolio: 'bot_operation_coins',
  take_profit: 'fund_records_profit_out',
  liquidate: 'future_spot_income_close_position_spread',
};
/** Names of transfers by their type. All other types transfer the investment. */
const transferNames: Partial<Record<string, Record<'in' | 'out', PlainMessageId>>> = {
  margin: { in: 'bot_income_margin_in', out: 'bot_income_margin_out' },
  profit: { in: 'bot_records_added', out: 'fund_records_profit_out' },
};
const investmentNames = { in: 'bot_records_added', out: 'bot_records_taken_out' } as const;
/** Names for bots with dual investments: "cancel" ends them after the current investment, "redeem" early. */
const dualNames: Partial<Record<string, PlainMessageId>> = {
  resume: 'bot_operation_resume',
  invest: 'bot_records_added',
  take_out: 'bot_records_taken_out',
  cancel: 'bot_operation_end',
  redeem: 'bot_operation_end',
};

/** Investment added by an adjustment. Spot grids have another field name. */
const addedInvestmentOf = ({ quote_investment, quote_invest }: Data): string | undefined =>
  [quote_investment, quote_invest].map(toOptionalText).find(isPositive);

export const nameOfOperation = ({ action, params }: Operation, bot: OperationBot): string => {
  if (toDualBot(bot)) return $st(dualNames[action] ?? 'bot_operation_settings');
  // Requests for adding funds also contain the unchanged range.
  if (action === 'adjust_params' && addedInvestmentOf(params)) return $st('bot_records_added');
  // Reinvestments with a new range count as changed settings.
  if (action === 'adjust_params' && params.is_reinvest === true && !isPositive(toOptionalText(params.top)))
    return $st('bot_records_reinvested');
  if (action === 'transfer' && params.direction !== undefined) {
    const names = transferNames[toOptionalText(params.type) ?? ''] ?? investmentNames;
    return $st(names[params.direction === 'out' ? 'out' : 'in']);
  }
  // Ends lending bots after their term.
  if (action === 'cancel' && bot.orderType === 'bitfinex_certificate') return $st('bot_operation_end');
  if (action === 'trigger_price' && changesStartPrice(params)) return $st('bot_operation_settings');
  return $st(operationNames[action] ?? 'bot_operation_settings');
};

const priceTitles: Partial<Record<string, PlainMessageId>> = {
  [triggerPrice]: 'bot_grid_confirm_trigger',
  [stopProfit]: 'trade_take_profit',
  [stopLoss]: 'trade_stop_loss',
};

/** New settings of one coin in a recurring plan. */
const planValues = ({ base, interval, per_volume, price_limit: limit }: Data, quote: string) => {
  const withCoin = (title: string) => `${coinName(toOptionalText(base) ?? '')} · ${title}`;
  const price = (value: unknown) => $num(toOptionalText(value), { coin: coinName(quote) });
  return [
    ...(isPositive(toOptionalText(interval))
      ? [{ title: withCoin($st('recurring_every')), value: intervalText(toNumberOrZero(interval)) }]
      : []),
    ...(isPositive(toOptionalText(per_volume))
      ? [{ title: withCoin($st('recurring_each')), value: price(per_volume) }]
      : []),
    ...(limit === undefined
      ? []
      : [
          {
            title: withCoin($st('recurring_price_limit')),
            value: isPositive(toOptionalText(limit)) ? price(limit) : $st('not_set'),
          },
        ]),
  ];
};

type OperationBot = Pick<
  ExchangeOrder,
  'base' | 'quote' | 'orderType' | 'exchangeFinancialOrder' | 'exchangeGridV4FuturesOrder'
>;

/** Formats prices of the log, which refer to the traded pair. They are inverted for coin-margined grids. */
const pricesOf = ({ base, quote, exchangeGridV4FuturesOrder: grid }: OperationBot) => {
  const mode = grid?.mode ?? GridFuturesMode.normal;
  const isInverted = mode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(base, quote, mode);
  const precision = SymbolDataProvider.getSymbol(pair.base, pair.quote)?.precision ?? (isInverted ? 2 : 8);
  const toDisplayPrice = (value: unknown) =>
    isInverted ? parseRealPriceToDisplay(toOptionalText(value), precision, mode) : toOptionalText(value);
  return {
    price: (value: unknown) => $num(toDisplayPrice(value), { precision, coin: coinName(pair.quote) }),
    range: (bottom: unknown, top: unknown) => {
      const [low, high] = isInverted ? [top, bottom] : [bottom, top];
      return `${$num(toDisplayPrice(low), { precision })} – ${$num(toDisplayPrice(high), { precision, coin: coinName(pair.quote) })}`;
    },
  };
};

/** New values of a change. */
export const valuesOfOperation = (
  { action, params }: Operation,
  bot: OperationBot,
): { title: string; value: string }[] => {
  const { base, quote } = bot;
  const dual = toDualBot(bot);
  // `prepare_conf` would add settings that the bot applies later.
  if (dual && isRecord(params.conf))
    return parameterRows({ ...dual, hm_order_conf: params.conf, prepare_conf: undefined })
      .filter(({ isSet }) => isSet)
      .map(({ title, value }) => ({ title, value }));
  const { price, range } = pricesOf(bot);
  const { top, bottom, row, coin, condition } = params;
  const amount = toOptionalText(params.amount) ?? addedInvestmentOf(params);
  // Position reductions are counted in the base coin, all other amounts in the quote coin.
  const unit = toOptionalText(coin) || (action === 'reduce' ? base : quote);
  const isNeutral = bot.exchangeGridV4FuturesOrder?.trend === GridFuturesTrend.no_trend;
  const stopText = (type: unknown, levels: unknown[]) => {
    const activeLevels = levels.map(toOptionalText).filter(isPositive);
    if (!activeLevels.length) return $st('not_set');
    // The take-profit of a neutral grid is a number of trades.
    return isNeutral && type === stopProfit
      ? `${$num(activeLevels[0])} ${$st('trade_wallet_hot_card_txs')}`
      : activeLevels.map(price).join(' / ');
  };
  return [
    ...(isPositive(toOptionalText(top)) && isPositive(toOptionalText(bottom))
      ? [{ title: $st('bot_grid_confirm_range'), value: range(bottom, top) }]
      : []),
    ...(isPositive(toOptionalText(row))
      ? [{ title: $st('bot_grid_confirm_count'), value: $num(toOptionalText(row)) }]
      : []),
    ...(isPositive(amount)
      ? [{ title: $st('bot_card_amount'), value: $num(amount, { precision: 8, coin: coinName(unit) }) }]
      : []),
    ...(isPositive(toOptionalText(condition))
      ? [{ title: $st('bot_grid_confirm_trigger'), value: price(condition) }]
      : []),
    ...(action === 'trigger_price' ? priceEntriesOf(params) : []).flatMap(
      // The price is called `price` or `value`, depending on the bot's type. Neutral grids have a second, upper stop-loss.
      ({ type, stop_type = 'price', value, price: level = value, stop_high_price: high }) => {
        const title = priceTitles[toOptionalText(type) ?? ''];
        // Profit-based stops are left out, as their values are amounts or fractions instead of prices.
        return title && String(stop_type).startsWith('price')
          ? [{ title: $st(title), value: stopText(type, [level, high]) }]
          : [];
      },
    ),
    // Change of a recurring plan; for grids, the action is `adjust_params`.
    ...(action === 'adjust_param' ? planValues(params, quote) : []),
    // New weights of a portfolio's coins, as fractions.
    ...toRecordList(params.portfolio).flatMap(({ base: coinId, percent }) =>
      isPositive(toOptionalText(percent))
        ? [
            {
              title: coinName(toOptionalText(coinId) ?? ''),
              value: $num(toOptionalText(percent), { style: 'percent', precision: 2 }),
            },
          ]
        : [],
    ),
  ];
};
