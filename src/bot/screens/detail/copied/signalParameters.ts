import { $st } from '@/base/texts/translate';
import { dataOf } from '@/bot/card/life';
import { typedLoss, typedPercent } from '@/bot/create/typed';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { signalOfBot } from '@/bot/orders/smartCopy';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** Which signals a bot follows, and what its user has set for it. That stays as it is until the bot ends. */
export const signalParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const signal = signalOfBot(bot)?.name;
  const { compound, profit_stop_ratio, loss_stop_ratio } = dataOf(bot);
  const [takeProfit, stopLoss] = [typedPercent(profit_stop_ratio), typedLoss(loss_stop_ratio)];
  return [
    ...(signal
      ? [{ about: 'signal' as const, title: $st('smart_copy_choose_signal_title'), value: signal }]
      : []),
    {
      title: $st('copy_compound'),
      value: $st(compound === true ? 'copy_compound_yes' : 'word_no'),
    },
    { title: $st('trade_take_profit'), value: takeProfit ? `+${takeProfit}%` : $st('not_set') },
    { title: $st('trade_stop_loss'), value: stopLoss ? `−${stopLoss}%` : $st('not_set') },
  ];
};
