import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Warns that the bot would be liquidated before it reaches its stop-loss. Emits whether the user continues. */
export const confirmLateStopLoss = () =>
  AlertOb({
    title: $st('running_stop_sl'),
    content: $st('running_liquidation_before_stop'),
    okText: $st('bot_position_risk_go'),
  });
