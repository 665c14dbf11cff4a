import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { weekRateOf } from '@/bot/arbitrage/weekRate';
import type { Figure } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import { returnOfSale } from '@/bot/card/faces/singleTrades';
import { coinName, percentText, toneOf, unknown } from '@/bot/card/figureTexts';
import { kindNameOf } from '@/bot/card/kindName';
import { getOrderLastingTimeShortVersion } from '@/bot/card/lastingTime';
import { isWaiting, yearlyTotal } from '@/bot/card/life';
import { lifeOf } from '@/bot/card/yearlyRate';
import { profitCurve } from '@/bot/detail/profitCurve';
import { gainOf } from '@/bot/detail/profits';
import { historyChart } from '@/bot/futuresGrid/records/historyChart';
import { listingOf } from '@/bot/list/listings';
import { valuedBot } from '@/bot/live/valuedBots';
import { publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { heldCoins } from '@/bot/read/heldCoins';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { settingsOf } from '@/bot/screens/detail/settingsOf';
import { isSecretBot } from '@/bot/share/hiddenSettings';
import { posterBackground } from '@/bot/share/posterBackground';
import { coinOfBot, nameOfBot, tradedBy } from '@/bot/views/botName';
import { plainName } from '@/community/people/quoted';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { inPatience } from '@/share/inPatience';
import type { PosterData, PosterRow } from '@/share/poster';

/** How often a bot has done what it does. */
const counts = {
  trx_history: 'bot_card_trades',
  rebalanceRecordCount: 'bot_card_rebalanced',
  roundCount: 'bot_card_rounds',
} as const;

const countOf = (bot: ExchangeOrder): PosterRow[] => {
  const record: unknown = getInnerOrder(bot);
  if (!isRecord(record)) return [];
  return Object.entries(counts).flatMap(([name, title]) => {
    const count = record[name];
    return Number.isFinite(count) ? [{ title: $st(title), value: $num(Number(count)) }] : [];
  });
};

const amountOf = ({ title, value, unit = '' }: Figure): PosterRow[] =>
  value === unknown ? [] : [{ title, value: `${value} ${unit}`.trim(), isAmount: true }];

/** What its user calls it, or else its leader, or the signal that it follows; without a name, what it trades. */
const titleOf = (bot: ExchangeOrder, isSecret: boolean): string => {
  const { customize_name, botName = '', exchangeSCOrder: copy } = bot;
  return customize_name || plainName(botName) || (!isSecret && copy?.signalName) || nameOfBot(bot);
};

/** Arbitrages live on what they are paid day by day: what the last week's payments come to in a year tells most of them. */
const weekOf = (bot: ExchangeOrder) => {
  const { isRunning, timestamp: createTime } = bot;
  const percent = weekRateOf(bot);
  // What came of a few hours says nothing about a year.
  if (!percent || lifeOf({ isRunning, percent, createTime, closeTime: bot.closeTimestamp }) < day)
    return undefined;
  return {
    label: $st('grid_share_fsa_title_7_days'),
    value: percentText(percent),
    tone: toneOf(percent),
  };
};

/** The coins of a basket, the largest first. */
const coinsOf = ({ exchangeSROrder }: ExchangeOrder): string[] =>
  heldCoins(exchangeSROrder)
    .toSorted((a, b) => b.percent - a.percent)
    .map(({ base }) => coinName(base));

/** What its owner can add, where others may see that. */
const choicesOf = (bot: ExchangeOrder): PosterRow[] => {
  const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  return symbol ? settingsOf(bot, symbol).map(({ title, value }) => ({ title, value })) : [];
};

/** What a gain comes to in a year. Of a loss, that would tell nobody anything. */
const yearOf = (bot: ExchangeOrder) => {
  const { percent = 0 } = gainOf(bot) ?? {};
  return yearlyTotal(bot, percent > 0 ? percent : undefined).map(({ title: label, value }) => ({
    label,
    value,
    tone: 'rise' as const,
  }));
};

interface Told {
  /** Whether its settings are nobody's business. */
  isSecret: boolean;
  /** What a copied group is called by its leader. */
  original?: string;
  /** The picture of the expert whom it copies. */
  face?: string;
  curve?: readonly number[];
  background?: string;
  news?: string;
}

/** How a bot has done; with which prices, only where its owner adds that. */
export const botPoster = (bot: ExchangeOrder, { isSecret, original, ...told }: Told): PosterData => {
  const face = faceOf(bot);
  const total = face?.total?.(bot);
  const life = getOrderLastingTimeShortVersion({
    isRunning: bot.isRunning,
    startTime: bot.timestamp,
    endTime: bot.closeTimestamp || undefined,
    label: '',
    isRough: true,
  });
  const title = original || titleOf(bot, isSecret);
  const tags = [tradedBy(bot), ...(isSecret ? [] : (face?.tags?.(bot) ?? [])).map(({ text }) => text)];
  const week = weekOf(bot);
  const ofSale = returnOfSale(bot);
  const whole = {
    label: $st('copy_gain'),
    ...(ofSale === undefined
      ? { value: total?.percent ?? unknown, tone: (total?.percent && total.tone) || 'plain' }
      : { value: percentText(ofSale), tone: toneOf(ofSale) }),
  } as const;
  return {
    ...told,
    title,
    titles: [plainName(bot.botName ?? ''), tradedBy(bot)].filter(Boolean),
    // One picture stands beside a name. What is traded, the words say.
    coin: told.face ? undefined : coinOfBot(bot),
    coins: isSecret ? undefined : coinsOf(bot),
    choices: isSecret ? undefined : choicesOf(bot),
    tags: [$st(kindNameOf(bot)), ...tags.filter((tag) => tag !== title)],
    main: week ?? whole,
    others: [...(week ? [whole] : []), ...yearOf(bot)],
    rows: [
      // One that still waits for its price has not run yet; of others, it may be that nobody tells when they have ended.
      ...(isWaiting(bot) || life.includes(unknown)
        ? []
        : [{ title: $st(bot.isRunning ? 'lasting' : 'bot_poster_ran'), value: life.trim() }]),
      ...countOf(bot),
      ...(total ? amountOf(total) : []),
    ],
    canBePosted: true,
  };
};

const chartOf = (bot: ExchangeOrder) => {
  if (!faceOf(bot)?.hasCurve || isWaiting(bot)) return undefined;
  const { id: orderId, orderType } = bot;
  return inPatience(queries.fetch(historyChart({ orderId, orderType })));
};

const backgroundOf = (bot: ExchangeOrder) =>
  bot.copyFrom === undefined ? undefined : inPatience(queries.fetch(posterBackground(bot)));

/**
 * What others know a copy by: an expert's by their picture. A copied group has its own name, whatever the user calls it.
 */
const originalOf = async (bot: ExchangeOrder): Promise<Pick<Told, 'original' | 'face'>> => {
  const { copyFrom: id, orderType: type, exchangeGroupOrder } = bot;
  const isOfExpert = listingOf(type)?.copiedBy === 'trader';
  if (!(exchangeGroupOrder || isOfExpert) || !isFollow(bot) || !id) return {};
  const published = await inPatience(queries.fetch(publishedBot({ id, type })));
  return {
    original: exchangeGroupOrder && published?.name,
    face: isOfExpert ? published?.avatar : undefined,
  };
};

/** `news` tells what has just happened to the bot. */
export const posterOfBot = async (opened: ExchangeOrder, news?: string): Promise<PosterData> => {
  const [chart, isSecret, background, original] = await Promise.all([
    chartOf(opened),
    isSecretBot(opened),
    backgroundOf(opened),
    originalOf(opened),
  ]);
  const bot = valuedBot(opened.id).read() ?? opened;
  // It ends with the profit of this moment.
  const curve = chart && profitCurve(chart, bot).map(({ profit }) => Number(profit));
  return botPoster(bot, { isSecret, ...original, curve, background: background ?? undefined, news });
};
