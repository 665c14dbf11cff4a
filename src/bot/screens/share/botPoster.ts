import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { weekRateOf } from '@/bot/arbitrage/weekRate';
import type { Figure } from '@/bot/card/BotPresentation';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { presentationOf, tagsOf } from '@/bot/card/presentations';
import { aboveTrigger } from '@/bot/card/presentations/singleTrades';
import { isStartKnown, runningPeriodOf } from '@/bot/card/runningPeriod';
import { totalFigure } from '@/bot/card/totalFigures';
import { runningTimeOf } from '@/bot/card/yearlyRate';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { publicSettingsOf } from '@/bot/screens/detail/publicSettingsOf';
import { botCoinOf, botNameOf, tradedCoinsText } from '@/bot/views/botName';
import { cleanName } from '@/community/people/isolatedName';
import { demoTags } from '@/futures/account/hiddenDemoMode';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';
import type { PosterData, PosterRow } from '@/share/poster';

/** Counters in the records of some bots, with their titles. */
const counters = {
  trx_history: 'bot_card_trades',
  rebalanceRecordCount: 'bot_card_rebalanced',
  roundCount: 'bot_card_rounds',
} as const;

const counterRows = (bot: ExchangeOrder): PosterRow[] => {
  const record: unknown = getInnerOrder(bot);
  if (!isRecord(record)) return [];
  return Object.entries(counters).flatMap(([name, title]) => {
    // Without a rule, a portfolio is never rebalanced: the server only counts added and withdrawn money.
    if (name === 'rebalanceRecordCount' && !record.rebalanceEnabled) return [];
    const count = record[name];
    return Number.isFinite(count) ? [{ title: $st(title), value: $num(Number(count)) }] : [];
  });
};

const amountRows = ({ title, value, unit = '' }: Figure): PosterRow[] =>
  value === unknownText ? [] : [{ title, value: `${value} ${unit}`.trim(), isAmount: true }];

/** Custom or public name of a bot, or the name of the signal that it copies; otherwise its pair. */
const titleOf = (bot: ExchangeOrder, isSecret: boolean): string => {
  const { customize_name, botName = '', exchangeSCOrder: copy } = bot;
  return customize_name || cleanName(botName) || (!isSecret && copy?.signalName) || botNameOf(bot);
};

/** Yearly rate of an arbitrage, based on its payments in the last 7 days. Undefined for other bots, and in the first week. */
const weeklyRateOf = (bot: ExchangeOrder) => {
  const percent = weekRateOf(bot);
  if (!percent || runningTimeOf(runningPeriodOf(bot)) < 7 * day) return undefined;
  return {
    label: $st('grid_share_fsa_title_7_days'),
    value: percentText(percent),
    tone: toneBySign(percent),
  };
};

/** Coins of a basket, largest share first. */
const coinsOf = ({ exchangeSROrder }: ExchangeOrder): string[] =>
  heldCoins(exchangeSROrder)
    .toSorted((a, b) => b.percent - a.percent)
    .map(({ base }) => coinName(base));

/** Settings that the owner can add to the poster. */
const optionalRows = (bot: ExchangeOrder): PosterRow[] => {
  const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  return symbol ? publicSettingsOf(bot, symbol).map(({ title, value }) => ({ title, value })) : [];
};

/** Projected yearly return, as on the bot's card. Omitted for losses, and for bots that have none, such as single positions. */
const yearlyReturnOf = (bot: ExchangeOrder) => {
  const rate = presentationOf(bot)
    ?.figures(bot)
    .find(({ about }) => about === 'yearlyReturn');
  const { percent = 0 } = totalProfitOf(bot) ?? {};
  return rate && rate.value !== unknownText && percent > 0
    ? [{ label: $st('bot_card_yearly_total'), value: rate.value, tone: 'rise' as const }]
    : [];
};

/** How long the bot has been running, or ran. Omitted if its start is unknown, and for closed ones without an end time. */
const durationRows = (bot: ExchangeOrder): PosterRow[] => {
  const duration = getOrderLastingTimeShortVersion({
    ...runningPeriodOf(bot),
    // Omits "Running for" before the duration.
    label: '',
    isRough: true,
  });
  if (!isStartKnown(bot) || duration.includes(unknownText)) return [];
  return [{ title: $st(bot.isRunning ? 'lasting' : 'bot_poster_ran'), value: duration.trim() }];
};

export interface PosterOptions {
  /** The settings are hidden. */
  isSecret: boolean;
  /** Name of a published or copied bot, which its leader chose. Becomes the title. */
  nameByLeader?: string;
  /** Avatar of the copied expert. */
  avatar?: string;
  curve?: readonly number[];
  background?: string;
}

/**
 * Content of the picture with which users share a bot's performance. Before they share it, they can select another title (`titles`)
 * or main figure (`alternatives`), and add settings of the bot (`choices`), such as prices.
 */
export const botPoster = (
  bot: ExchangeOrder,
  { isSecret, nameByLeader, ...options }: PosterOptions,
): PosterData => {
  const total = totalFigure(bot);
  const title = nameByLeader || titleOf(bot, isSecret);
  const tags = [
    tradedCoinsText(bot),
    // Demo money is marked even if the settings are hidden.
    ...(isSecret ? demoTags(bot.quote) : tagsOf(bot).map(({ text }) => text)),
  ];
  const weeklyRate = weeklyRateOf(bot);
  // Bots that sell existing coins have no return, as the cost of the coins is unknown. Their figure is the gain since the trigger
  // price.
  const {
    title: label,
    percent,
    tone = 'plain',
  } = aboveTrigger(bot) ?? { ...total, title: $st('copy_gain') };
  const totalReturn =
    percent === undefined || percent === unknownText ? undefined : { label, value: percent, tone };
  return {
    ...options,
    title,
    titles: [cleanName(bot.botName ?? ''), tradedCoinsText(bot)].filter(Boolean),
    // Only one image fits next to the name; the tags contain the pair.
    coin: options.avatar ? undefined : botCoinOf(bot),
    coins: isSecret ? undefined : coinsOf(bot),
    choices: isSecret ? undefined : optionalRows(bot),
    tags: [$st(catalogueNameOf(bot)), ...tags.filter((tag) => tag !== title)],
    main: weeklyRate ?? totalReturn,
    alternatives: [...(weeklyRate && totalReturn ? [totalReturn] : []), ...yearlyReturnOf(bot)],
    rows: [...durationRows(bot), ...counterRows(bot), ...(total ? amountRows(total) : [])],
    canBePosted: true,
  };
};
