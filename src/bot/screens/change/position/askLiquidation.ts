import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** A stop-loss that comes after the liquidation saves nothing: whoever goes on has to know. */
export const askLiquidation = () =>
  AlertOb({
    title: $st('bot_position_risk_title'),
    content: $st('bot_position_risk_text'),
    okText: $st('bot_position_risk_go'),
  });
