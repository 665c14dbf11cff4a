import { $st } from '@/base/texts/translate';
import { coinName, num } from '@/bot/card/figureTexts';
import { isFollow } from '@/bot/card/pageOfBot';
import { copyStopsOf } from '@/bot/change/stops/copyStops';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { nameOfBot } from '../../card/botName';

/** What a copy is called, whom it follows, what that costs, and what ends it whatever its leader does. */
export const copyParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const { kol_nickname, share_ratio, given_share_profit } = bot.exchangeCopyBotOrder ?? {};
  const coin = coinName(bot.quote);
  const amount = (value: number | string) => num(value, { precision: 2, pad: true, coin });
  const { takeProfit, stopLoss } = copyStopsOf(bot);
  const name = { title: $st('bot_rename_name'), value: nameOfBot(bot), action: 'rename' };
  if (!isFollow(bot)) return [name];
  return [
    name,
    { title: $st('bot_card_leader'), value: kol_nickname || '--', action: 'leader' },
    {
      title: $st('copy_leaders_share'),
      value: Number(share_ratio) > 0 ? num(Number(share_ratio), { style: 'percent' }) : '--',
    },
    { title: $st('copy_given_share'), value: amount(given_share_profit ?? 0) },
    {
      title: $st('trade_take_profit'),
      value: takeProfit ? `+${amount(takeProfit)}` : $st('not_set'),
      action: 'takeProfit',
    },
    {
      title: $st('trade_stop_loss'),
      value: stopLoss ? `−${amount(stopLoss)}` : $st('not_set'),
      action: 'stopLoss',
    },
  ];
};
