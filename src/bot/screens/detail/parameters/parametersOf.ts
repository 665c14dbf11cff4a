import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData, isAwaitingTrigger, isUntriggered } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { RowTopic, Summary } from '@/bot/create/summary';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { coinsIn, martingaleFormValues } from '@/bot/martingale/fromOrder';
import type { DiyOrder } from '@/bot/martingale/request';
import type { MarketSignal } from '@/bot/martingale/signals';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import { heldCoins } from '@/bot/read/heldCoins';
import { ruleOf, usesSavedShares } from '@/bot/rebalance/rule';
import { showGridAPTrading, showPriceRange, showRoundSignal } from '@/bot/screens/change/openers';
import { futuresGridSummary } from '@/bot/screens/create/futuresGrid/futuresGridSummary';
import { gridRows } from '@/bot/screens/create/grid/gridSummary';
import { hedgeSummary } from '@/bot/screens/create/hedgeGrid/hedgeSummary';
import { martingaleSummary } from '@/bot/screens/create/martingale/martingaleSummary';
import { ruleRows } from '@/bot/screens/create/rebalance/basketSummary';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrZero } from '@/network/answer/fields';
import { basketStops, futuresGridStops, hedgeStops, martingaleStops, spotGridStops } from './stopRows';

// The record of a bot has the fields of the request that created it (`gridProParam`), with their current values. So both are read
// by the same functions, and settings have the same names as on the confirmation sheet.

/**
 * Keys of actions in the bot's menu, by the setting that they change. Other rows set their `action` themselves, or have an
 * `onPress` that changes the setting, or an `onOpen` that only shows details.
 */
const actions: Partial<Record<RowTopic, string>> = {
  invested: 'add',
  range: 'adjust',
  trigger: 'trigger',
  leverage: 'leverage',
  margin: 'margin',
};

/** Makes the range changeable even while the bot's menu has no action for it, such as before the start of a grid. */
const withRange = (rows: ParameterRow[], onPress: () => void): ParameterRow[] =>
  rows.map((row) => (row.action === 'adjust' ? { ...row, onPress } : row));

/** Summaries are written for requests, which are complete. Records may lack values, which then read "NaN" or "undefined". */
const hasMissingValue = (value: string) => /NaN|undefined/.test(value);

/** Stops have separate rows, which are also shown if they aren't set. */
const readRows = (bot: ExchangeOrder, { rows }: Pick<Summary, 'rows'>): ParameterRow[] =>
  rows.flatMap(({ title, value, about }) =>
    value && about !== 'stop'
      ? [
          {
            // Summaries announce the start, which is over for most bots.
            title: about === 'trigger' && !isAwaitingTrigger(bot) ? $st('word_trigger_price') : title,
            value: hasMissingValue(value) ? unknownText : value,
            about,
            action: about && actions[about],
          },
        ]
      : [],
  );

/** In records, `extra_margin` is the current additional margin. The summary reads `extra_margin_amount`, as in requests. */
const withMargin = (bot: ExchangeOrder) => {
  const data = botData(bot);
  return { gridProParam: { ...data, extra_margin_amount: data.extra_margin } };
};

/** Current investment, including later deposits and withdrawals. */
const currentInvestment = (bot: ExchangeOrder) => {
  const data = botData(bot);
  const coins = ['base_total_investment', 'quote_total_investment'].filter(
    (name) => toNumberOrZero(data[name]) > 0,
  );
  const grid = runningGridOf(bot);
  const countedCoin =
    grid && gridCoinOf(bot, grid) === bot.base ? 'base_total_investment' : 'quote_total_investment';
  // Grids that started with another coin than the one in which they count show their initial amounts, as the current investment is
  // only known in total.
  const isInOneCoin = coins.length === 1 && coins[0] === countedCoin;
  return {
    ...data,
    type: bot.orderType,
    trend: gridOf(bot)?.trend,
    ...(grid?.totalCost && isInOneCoin && { [countedCoin]: grid.totalCost }),
  };
};

export const spotGridParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const rows = readRows(bot, { rows: gridRows({ gridProParam: currentInvestment(bot) }, symbol) });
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
  // `undefined`: estimates such as the liquidation price only belong to the confirmation of a new bot.
  // The row for the margin is replaced by one that is also shown without additional margin.
  const rows = readRows(
    bot,
    futuresGridSummary({ gridProParam: botData(bot) }, { symbol, displayedPair }, undefined),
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

/** Price range in which a spot martingale buys each of its coins. */
const priceRanges = (bot: BotOf<'martingale'>): ParameterRow[] =>
  heldCoins(bot.exchangeMTGOrder).map(({ base, stopScalingPrice: top, stopScalingPriceBottom: bottom }) => ({
    title: $st('bot_price_range_title', { coin: coinName(base) }),
    value:
      top || bottom
        ? `${bottom ? $num(bottom) : '0'} – ${top ? $num(top) : '∞'} ${coinName(bot.quote)}`
        : $st('not_set'),
    onPress: () => showPriceRange(bot, { base }),
  }));

const showSteps = (steps: readonly DiyOrder[]) =>
  void import('@/bot/screens/create/martingale/books').then(
    ({ showOrders }) => showOrders(steps),
    () => toast($st('view_failed')),
  );

/** Settings of a martingale. If its steps were set individually, tapping them opens the list. */
const martingaleTerms = (
  bot: ExchangeOrder,
  symbol: ExchangeSymbol,
  terms: Data,
  signals?: readonly MarketSignal[],
): ParameterRow[] => {
  const { table } = martingaleFormValues(botData(bot));
  return readRows(bot, martingaleSummary({ gridProParam: terms }, symbol, signals)).map((row) => {
    if (table && row.about === 'steps') return { ...row, onOpen: () => showSteps(table) };
    return row.about === 'signal' ? { ...row, onPress: () => showRoundSignal(bot) } : row;
  });
};

export const martingaleParameters = (
  bot: BotOf<'martingale'>,
  symbol: ExchangeSymbol,
  signals?: readonly MarketSignal[],
): ParameterRow[] => {
  const record = botData(bot);
  const terms = martingaleTerms(bot, symbol, { ...record, coins: coinsIn(record) }, signals);
  return [
    ...terms.filter(({ about }) => about !== 'tradeRange'),
    ...priceRanges(bot),
    ...martingaleStops(bot),
  ];
};

export const futuresMartingaleParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  // Its steps are in `portfolio`. `coins` only contains the balance, but would be read first.
  const terms = martingaleTerms(bot, symbol, { ...botData(bot), coins: undefined });
  return [
    // Money can only be added as margin.
    ...terms.map((row) => (row.about === 'invested' ? { ...row, action: 'margin' } : row)),
    ...martingaleStops(bot),
  ];
};

/** The first coin that reaches its price starts the whole basket. The prices of the others don't matter after that. */
const startPrices = (bot: BotOf<'smart_rebalance'>): ParameterRow[] =>
  bot.exchangeSROrder.coins
    .filter(({ condition, triggerTime }) => condition > 0 && (triggerTime || isUntriggered(bot)))
    .map(({ base, condition, triggerTime }) => ({
      about: 'trigger',
      title: triggerTime
        ? `${coinName(base)} (${$st('sr_trigger_by_this_coin')})`
        : `${coinName(base)} · ${$st('bot_grid_confirm_trigger')}`,
      value: $num(condition, { coin: coinName(bot.quote) }),
    }));

export const basketParameters = (bot: BotOf<'smart_rebalance'>): ParameterRow[] => {
  const basket = bot.exchangeSROrder;
  const rules = readRows(bot, { rows: ruleRows(ruleOf(basket)) });
  const isRuleKnown = !basket.rebalanceEnabled || basket.rebalanceParam !== undefined;
  return [
    {
      about: 'invested',
      title: $st('bot_grid_confirm_invest'),
      value: $num(basket.totalInvest, { precision: 8, coin: coinName(bot.quote) }),
      action: 'add',
    },
    {
      title: $st('word_coins'),
      value: heldCoins(basket)
        .map(({ base, percent }) => {
          if (!usesSavedShares(basket)) return coinName(base);
          const share = $num(percent, { style: 'percent', precision: 1, rounding: 'half_up' });
          return `${coinName(base)} ${share}`;
        })
        .join(', '),
      action: 'basket',
    },
    ...startPrices(bot),
    ...rules.map((row) => ({ ...row, value: isRuleKnown ? row.value : unknownText, action: 'rule' })),
    ...basketStops(bot),
  ];
};
