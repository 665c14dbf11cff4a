import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import { num, unknown } from '@/bot/card/figureTexts';
import { kindNameOf } from '@/bot/card/kindName';
import { getOrderLastingTimeShortVersion } from '@/bot/card/lastingTime';
import { isWaiting } from '@/bot/card/life';
import { profitCurve } from '@/bot/detail/profitCurve';
import { historyChart } from '@/bot/futuresGrid/records/historyChart';
import { isSecretBot } from '@/bot/share/hiddenSettings';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { withinTime } from '@/network/withinTime';
import type { PosterData, PosterRow } from '@/share/poster';
import { valuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { getInnerOrder } from '@/trade_api/orders/innerRecords';
import { coinOfBot, nameOfBot } from '../card/botName';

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
    return typeof count === 'number' ? [{ title: $st(title), value: num(count) }] : [];
  });
};

const amountOf = ({ title, value, unit = '' }: Figure): PosterRow[] =>
  value === unknown ? [] : [{ title, value: `${value} ${unit}`.trim(), isAmount: true }];

interface Told {
  /** Whether its settings are nobody's business. */
  isSecret: boolean;
  curve?: readonly number[];
  news?: string;
}

/** How a bot has done, and never with which prices: others would have to pay for these, or can't see them at all. */
export const botPoster = (bot: ExchangeOrder, { isSecret, ...told }: Told): PosterData => {
  const face = faceOf(bot);
  const total = face?.total?.(bot);
  const life = getOrderLastingTimeShortVersion({
    isRunning: bot.isRunning,
    startTime: bot.timestamp,
    endTime: bot.closeTimestamp,
    label: '',
    isRough: true,
  });
  const tags = isSecret ? [] : (face?.tags?.(bot) ?? []);
  return {
    ...told,
    title: nameOfBot(bot),
    coin: coinOfBot(bot),
    tags: [$st(kindNameOf(bot)), ...tags.map(({ text }) => text)],
    main: {
      label: $st('copy_gain'),
      value: total?.percent ?? unknown,
      tone: total?.percent === undefined ? 'plain' : (total.tone ?? 'plain'),
    },
    rows: [
      { title: $st(bot.isRunning ? 'lasting' : 'bot_poster_ran'), value: life.trim() },
      ...countOf(bot),
      ...(total ? amountOf(total) : []),
    ],
  };
};

/** Nobody waits longer for a line that a poster can do without. */
const patience = 4000;

const chartOf = (bot: ExchangeOrder) => {
  if (!faceOf(bot)?.hasCurve || isWaiting(bot)) return undefined;
  const { id: orderId, orderType } = bot;
  return withinTime(queries.fetch(historyChart({ orderId, orderType })), patience).catch(() => undefined);
};

/** `news` tells what has just happened to the bot. */
export const posterOfBot = async (opened: ExchangeOrder, news?: string): Promise<PosterData> => {
  const [chart, isSecret] = await Promise.all([chartOf(opened), isSecretBot(opened)]);
  const bot = valuedBot(opened.id).read() ?? opened;
  // It ends with the profit of this moment.
  const curve = chart && profitCurve(chart, bot).map(({ profit }) => Number(profit));
  return botPoster(bot, { isSecret, curve, news });
};
