import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import { showSpotAdjust } from '@/bot/screens/change/openers';
import { futuresGridSummary } from '@/bot/screens/create/futuresGrid/futuresGridSummary';
import { gridRows } from '@/bot/screens/create/grid/gridSummary';
import { hedgeSummary } from '@/bot/screens/create/hedgeGrid/hedgeSummary';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrZero } from '@/network/answer/fields';
import { futuresGridStops, hedgeStops, spotGridStops } from './stopRows';
import { toParameterRows } from './toParameterRows';

// Settings of grids, for the tab "Parameters" on the page of a bot. The functions that summarize a new bot for its confirmation
// also create these rows, from the bot's record. `about` identifies a row. `action` is the key of the item in the bot's menu that
// changes the setting, which a tap on the row runs, too.

/**
 * The record's data with the current investment instead of the initial one: 150 USDT, if 50 USDT were added to a grid that has
 * started with 100 USDT. The server only sends the current investment as a total in one coin. If a grid has started with another
 * coin, or with 0.001 BTC and 100 USDT, that total can't replace the initial amounts, so they stay.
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

export const spotGridParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const rows = toParameterRows(bot, { rows: gridRows({ gridProParam: withCurrentInvestment(bot) }, symbol) });
  // The range of the oldest kinds can't be changed, nor that of grids with a loan.
  const canChangeRange = runningGridOf(bot) !== undefined;
  // Replaces `action`, as the bot's menu has no item for the range before the start of a grid.
  const onPress = () => showSpotAdjust(bot);
  return [
    ...rows.map((row) => (row.about === 'range' && canChangeRange ? { ...row, onPress } : row)),
    ...spotGridStops(bot),
  ];
};

export const futuresGridParameters = (
  bot: BotOf<'future_grid_v4'>,
  symbol: ExchangeSymbol,
): ParameterRow[] => {
  const { symbolForUI: displayedPair = symbol, extra_margin } = bot.exchangeGridV4FuturesOrder;
  // The summary only has a row for additional margin if there is some. It is replaced by one that is always shown, so that users
  // can add margin by a tap.
  const rows = toParameterRows(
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
  const data = botData(bot);
  // The summary reads the additional margin from the field of the request, which has another name than that of the record.
  const gridProParam = { ...data, extra_margin_amount: data.extra_margin };
  // The liquidation price and the warning only belong to the confirmation of a new bot.
  const rows = toParameterRows(
    bot,
    hedgeSummary({ gridProParam }, symbol, { liquidation: undefined, warning: '' }),
  );
  return [
    ...rows.map((row) =>
      areRangesHidden(bot) && row.about === 'tradeRange'
        ? { ...row, value: $st('share_grid_prviacy_option') }
        : row,
    ),
    ...hedgeStops(bot),
  ];
};
