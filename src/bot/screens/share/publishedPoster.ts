import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { hasYearlyRate, runningPeriodOf } from '@/bot/card/runningPeriod';
import { runningTimeOf } from '@/bot/card/yearlyRate';
import { historyChart } from '@/bot/futuresGrid/records/historyChart';
import { resultsOf, publishedReturns } from '@/bot/published/periods';
import {
  areSettingsHidden,
  type BotReference,
  publishedBot,
  publishedTypeName,
} from '@/bot/published/publishedBot';
import { returnCurve } from '@/bot/published/returnCurve';
import { messageOf } from '@/bot/share/sharePublishedBot';
import { queries } from '@/network/query/queries';
import { publishedBotLink } from '@/share/links';
import type { PosterData } from '@/share/poster';
import { withPosterTimeout } from '@/share/withPosterTimeout';
import { botPoster } from './botPoster';

/** Poster data of a published bot, with its link. Amounts are omitted, as the money belongs to the leader. */
export const loadPublishedPoster = async (reference: BotReference): Promise<PosterData> => {
  const [bot, returns, chart] = await Promise.all([
    queries.fetch(publishedBot(reference)),
    queries.fetch(publishedReturns(reference)),
    // The chart is optional: after a timeout, the poster has no curve.
    withPosterTimeout(
      queries.fetch(historyChart({ orderId: reference.id, orderType: reference.type, isPublished: true })),
    ),
  ]);
  // This version of the app doesn't support the bot's type.
  if (!bot) throw { code: 'BOT_UNKNOWN', message: $st('copy_unknown') };
  const { order, name, leader } = bot;
  const isSecret = areSettingsHidden(order);
  const { title, rows, tags = [], ...poster } = botPoster(order, { isSecret, nameByLeader: name });
  const life = runningTimeOf(runningPeriodOf(order));
  const { gain: returnRate, yearly } = resultsOf(returns, { type: 'all', life });
  const link = publishedBotLink(reference, accountInfo.read().referralCode);
  return {
    ...poster,
    title,
    // Replaces the first tag, which is the kind of the bot.
    tags: [$st(publishedTypeName(order.orderType)), $st('copy_list_by', { name: leader }), ...tags.slice(1)],
    main: {
      label: $st('copy_bot_list_bot_lasting_roi'),
      value: Number.isNaN(returnRate) ? unknownText : percentText(returnRate * 100),
      tone: toneBySign(returnRate),
    },
    // A projected yearly loss would be meaningless.
    alternatives:
      yearly !== undefined && returnRate > 0 && hasYearlyRate(order)
        ? [{ label: $st('copy_bot_list_bot_lasting_apr'), value: yearly, tone: 'rise' }]
        : [],
    curve:
      chart && returnCurve(chart, order, { isWholeLife: true, inDollars: false }).map((point) => point.gain),
    rows: rows.filter(({ isAmount }) => !isAmount),
    link,
    scanText: $st('published_poster_scan'),
    text: messageOf(bot, returns, link),
  };
};
