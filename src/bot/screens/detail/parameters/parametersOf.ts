import { $st, type PlainMessageId } from '@/base/texts/translate';
import { coinName, num } from '@/bot/card/figureTexts';
import { dataOf } from '@/bot/card/life';
import type { Summary } from '@/bot/create/summary';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { runningGridOf } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { ruleOf } from '@/bot/rebalance/rule';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { heldCoins } from '@/trade_api/orders/heldCoins';
import { futuresGridSummary } from '../../create/futuresGrid/futuresGridSummary';
import { gridRows } from '../../create/grid/gridSummary';
import { hedgeSummary } from '../../create/hedgeGrid/hedgeSummary';
import { martingaleSummary } from '../../create/martingale/martingaleSummary';
import { ruleRows } from '../../create/rebalance/basketSummary';
import { ShowGridFuturesAPTrading, showGridAPTrading } from '../../running/openers';
import { showPriceRange } from '../stops/openers';
import { basketStops, futuresGridStops, hedgeStops, martingaleStops, spotGridStops } from './stopRows';

// A bot's record holds the fields of the request that has started it, as they are by now. So they are read in the same
// way, and its user meets the words of the sheet in which they said yes.

/** What changes a parameter. */
const actions: Partial<Record<PlainMessageId, string>> = {
  bot_grid_confirm_range: 'adjust',
  bot_grid_confirm_trigger: 'trigger',
  bot_leverage_title: 'leverage',
};
const actionOf = (title: string) =>
  Object.entries(actions).find(([id]) => $st(id as PlainMessageId) === title)?.[1];

/** A grid's range has a sheet of its own. */
const withRange = (rows: ParameterRow[], onPress: () => void): ParameterRow[] =>
  rows.map((row) => (row.action === 'adjust' ? { ...row, onPress } : row));

/** Stops have rows of their own, which are there before any is set. */
const isStop = (title: string) =>
  [$st('trade_take_profit'), $st('trade_stop_loss'), $st('martingale_whole_profit')].includes(title);

const read = ({ rows }: Pick<Summary, 'rows'>): ParameterRow[] =>
  rows.flatMap(({ title, value }) =>
    value && !isStop(title) ? [{ title, value, action: actionOf(title) }] : [],
  );

/** The request names a sum at the start; the record tells what there is now. */
const withMargin = (bot: ExchangeOrder) => {
  const data = dataOf(bot);
  return { gridProParam: { ...data, extra_margin_amount: data.extra_margin } };
};

export const spotGridParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const rows = read({ rows: gridRows({ gridProParam: dataOf(bot) }, symbol) });
  // The oldest kinds keep the range with which they began.
  return [
    ...(runningGridOf(bot) ? withRange(rows, () => showGridAPTrading(bot)) : rows),
    ...spotGridStops(bot),
  ];
};

export const futuresGridParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const shown = bot.exchangeGridV4FuturesOrder?.symbolForUI ?? symbol;
  const margin = $st('grid_futures_dynamic_margin');
  const { locked_order, tpsl_close_pending } = bot.exchangeGridV4FuturesOrder ?? {};
  const rows = read(futuresGridSummary({ gridProParam: dataOf(bot) }, { symbol, shown }, undefined)).filter(
    ({ title }) => title !== margin,
  );
  return [
    ...(locked_order || tpsl_close_pending ? rows : withRange(rows, () => ShowGridFuturesAPTrading(bot))),
    {
      title: margin,
      value: num(bot.exchangeGridV4FuturesOrder?.extra_margin ?? 0, {
        precision: 8,
        coin: coinName(bot.quote),
      }),
      action: 'margin',
    },
    ...futuresGridStops(bot),
  ];
};

export const hedgeParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => [
  ...read(hedgeSummary(withMargin(bot), symbol, { liquidation: undefined, warning: '' })),
  ...hedgeStops(bot),
];

/** Where a martingale on the spot market buys each of its coins. */
const priceRanges = (bot: ExchangeOrder): ParameterRow[] =>
  heldCoins(bot.exchangeMTGOrder).map(({ base, stopScalingPrice: top, stopScalingPriceBottom: bottom }) => ({
    title: $st('bot_price_range_title', { coin: coinName(base) }),
    value:
      top || bottom
        ? `${bottom ? num(bottom) : '0'} – ${top ? num(top) : '∞'} ${coinName(bot.quote)}`
        : $st('not_set'),
    onPress: () => showPriceRange(bot, { base }),
  }));

export const martingaleParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const isSpot = bot.orderType === 'martingale';
  const data = dataOf(bot);
  // Of one with futures, the coins are what it holds; its steps stand in its portfolio.
  const terms = isSpot ? data : { ...data, coins: undefined };
  const range = $st('bot.mtg.futures.trade.range.desc.title');
  return [
    ...read(martingaleSummary({ gridProParam: terms }, symbol)).filter(
      ({ title }) => !isSpot || title !== range,
    ),
    ...(isSpot ? priceRanges(bot) : []),
    ...martingaleStops(bot),
  ];
};

export const basketParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const basket = bot.exchangeSROrder;
  if (!basket) return [];
  const rules = read({ rows: ruleRows(ruleOf(basket)) });
  return [...rules.map((row) => ({ ...row, action: 'rule' })), ...basketStops(bot)];
};
