import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { leverageOfCopy } from '@/bot/read/smartCopyRecord';
import { toOptionalText } from '@/network/answer/fields';
import { type CopySignal, marketOf } from './copySignals';
import { nameOfSignal } from './strategyFields';

/**
 * Signal that an existing bot follows, read from the bot's own record. Undefined if that doesn't contain the signal's name. The
 * record never contains the expert's share of the profit.
 */
export const signalOfBot = (bot: ExchangeOrder): Omit<CopySignal, 'share'> | undefined => {
  const { base, quote, exchangeSCOrder: copy } = bot;
  const { kol_signal_id, kol_nickname, signal_type, signal_param } = botData(bot);
  const param =
    signal_param ?? (copy?.coins.find((coin) => coin.base === base) ?? copy?.coins[0])?.signal_param;
  const name = copy?.signalName || nameOfSignal(param);
  if (!name) return undefined;
  return {
    id: toOptionalText(kol_signal_id) ?? '',
    name,
    expert: toOptionalText(kol_nickname) ?? '',
    pairs: [{ base, quote }],
    type: toOptionalText(signal_type) ?? '',
    param,
    ...marketOf({ market: copy?.market, symbols: [{ base, quote }], default_leverage: leverageOfCopy(copy) }),
  };
};
