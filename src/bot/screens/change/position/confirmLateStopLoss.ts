import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Warns that the bot would be liquidated before it reaches its stop-loss. Emits whether the user continues. */
export const confirmLateStopLoss = () =>
  AlertOb({
    title: $st('bot_position_risk_title'),
    content: $st('bot_position_risk_text'),
    okText: $st('bot_position_risk_go'),
  });
