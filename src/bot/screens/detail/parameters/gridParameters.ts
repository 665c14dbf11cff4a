import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import { showGridAPTrading } from '@/bot/screens/change/openers';
import { futuresGridSummary } from '@/bot/screens/create/futuresGrid/futuresGridSummary';
import { gridRows } from '@/bot/screens/create/grid/gridSummary';
import { hedgeSummary } from '@/bot/screens/create/hedgeGrid/hedgeSummary';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrZero } from '@/network/answer/fields';
import { readRows } from './readRows';
import { futuresGridStops, hedgeStops, spotGridStops } from './stopRows';

// Settings of grids, for the tab "Parameters" on the page of a bot. The functions that summarize a new bot for its confirmation
// also create these rows, from the bot's record. A tap on a row changes the setting: its `action` is a key of the bot's menu.

/** In records, `extra_margin` is the current additional margin. The summary reads `extra_margin_amount`, as in requests. */
const withMargin = (bot: ExchangeOrder) => {
  const data = botData(bot);
  return { gridProParam: { ...data, extra_margin_amount: data.extra_margin } };
};

/**
 * The record's data with the current investment, including later deposits and withdrawals, instead of the initial one. The server
 * sends the initial amounts of both coins, but only one current total, in one coin. So grids that started with the other coin, or
 * with both, keep their initial amounts.
 */
const withCurrentInvestment = (bot: ExchangeOrder) => {
  const data = botData(bot);
  const initialFields = ['base_total_investment', 'quote_total_investment'].filter(
    (name) => toNumberOrZero(data[name]) > 0,
  );
  const grid = runningGridOf(bot);
  /** The current total, `totalCost`, is in the coin of this field. */
  const totalCostField =
    grid && gridCoinOf(bot, grid) === bot.base ? 'base_total_investment' : 'quote_total_investment';
  const isTotalUsable = initialFields.length === 1 && initialFields[0] === totalCostField;
  return {
    ...data,
    type: bot.orderType,
    trend: gridOf(bot)?.trend,
    ...(grid?.totalCost && isTotalUsable && { [totalCostField]: grid.totalCost }),
  };
};

/** Makes the range changeable even while the bot's menu has no action for it, such as before the start of a grid. */
const withRange = (rows: ParameterRow[], onPress: () => void): ParameterRow[] =>
  rows.map((row) => (row.action === 'adjust' ? { ...row, onPress } : row));

export const spotGridParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const rows = readRows(bot, { rows: gridRows({ gridProParam: withCurrentInvestment(bot) }, symbol) });
  // The range of the oldest kinds can't be changed.
  return [
    ...(runningGridOf(bot) ? withRange(rows, () => showGridAPTrading(bot)) : rows),
    ...spotGridStops(bot),
  ];
};

export const futuresGridParameters = (
  bot: BotOf<'future_grid_v4'>,
  symbol: ExchangeSymbol,
): ParameterRow[] => {
  const { symbolForUI: displayedPair = symbol, extra_margin } = bot.exchangeGridV4FuturesOrder;
  // The row for the margin is replaced by one that is also shown without additional margin.
  const rows = readRows(
    bot,
    futuresGridSummary({ gridProParam: botData(bot) }, { symbol, displayedPair }),
  ).filter(({ about }) => about !== 'margin');
  return [
    ...rows,
    {
      title: $st('grid_futures_dynamic_margin'),
      value: $num(extra_margin, {
        precision: 8,
        coin: coinName(bot.quote),
      }),
      action: 'margin',
    },
    ...futuresGridStops(bot),
  ];
};

export const hedgeParameters = (bot: BotOf<'future_hedge_grid'>, symbol: ExchangeSymbol): ParameterRow[] => {
  // The liquidation price and the warning only belong to the confirmation of a new bot.
  const rows = readRows(bot, hedgeSummary(withMargin(bot), symbol, { liquidation: undefined, warning: '' }));
  return [
    ...rows.map((row) =>
      areRangesHidden(bot) && row.about === 'tradeRange'
        ? { ...row, value: $st('share_grid_prviacy_option') }
        : row,
    ),
    ...hedgeStops(bot),
  ];
};
