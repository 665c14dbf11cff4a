import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Asks whether to set a stop that is already reached, and would end the bot immediately, or as soon as it starts. */
export const confirmEndNow = (title: string, isWaiting = false) =>
  AlertOb({
    title,
    content: $st(isWaiting ? 'running_ends_at_once' : 'running_stop_profit_reached'),
    okText: $st('bot_position_risk_go'),
  });
