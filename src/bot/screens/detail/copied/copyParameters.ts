import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import { copyStopsOf } from '@/bot/change/stops/copyStops';
import { shareAmountText } from '@/bot/copy/leaderShareTexts';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { botNameOf } from '@/bot/views/botName';
import { isolatedName } from '@/community/people/isolatedName';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrNaN, toOptionalText } from '@/network/answer/fields';
import { withSign } from '@/platform/device/isRTL';

/** Leader of a copy, and the costs of following. Copies that aren't a `copy_bot` get these rows from `ParametersTab`. */
export const leaderParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const { kol_nickname, share_ratio, given_share_profit } = botData(bot);
  if (!isFollow(bot) || share_ratio === undefined) return [];
  return [
    {
      title: $st('bot_card_leader'),
      value: isolatedName(toOptionalText(kol_nickname) ?? '') || unknownText,
      action: 'leader',
    },
    {
      title: $st('copy_leaders_share'),
      value: $num(toNumberOrNaN(share_ratio), { style: 'percent' }),
    },
    {
      title: $st('copy_given_share'),
      value: shareAmountText(bot, toNumberOrNaN(given_share_profit)),
    },
  ];
};

/**
 * Parameters of a `copy_bot`: name, leader, costs and own stops. The stops apply independently of the leader. A leader's own bot
 * has the same type, but follows no other, so it has only a name.
 */
export const copyParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const coin = coinName(bot.quote);
  const amount = (value: number | string) => $num(value, { precision: 2, pad: true, coin });
  const { takeProfit, stopLoss } = copyStopsOf(bot);
  /** `level`: profit or loss at which the copy closes. Empty if not set, `undefined` if the record omits it. */
  const stop = (sign: string, level?: string) => {
    if (level === undefined) return unknownText;
    return level ? withSign(sign, amount(level)) : $st('not_set');
  };
  const name = { title: $st('word_name'), value: botNameOf(bot), action: 'rename' };
  if (!isFollow(bot)) return [name];
  return [
    name,
    ...leaderParameters(bot),
    {
      title: $st('trade_take_profit'),
      value: stop('+', takeProfit),
      action: 'takeProfit',
    },
    {
      title: $st('trade_stop_loss'),
      value: stop('-', stopLoss),
      action: 'stopLoss',
    },
  ];
};
