import { $st } from '@/base/texts/translate';
import { tellEnd } from '@/component/change/tellEnd';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { changeBot } from '../changeBot';

/** Begins the next round of a futures martingale that waits for its user. */
export const openRound = (bot: ExchangeOrder) =>
  changeBot(bot, 'openRound', {}, (_, { send }) => send('open_round'), tellEnd($st('bot_round_opened')));
