import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { AlertOb } from '@/component/alert/Alert';

/** A stop-loss that comes after the liquidation saves nothing: whoever goes on has to know. */
export const askLiquidation = () =>
  AlertOb({
    theme: themeSlice.read(),
    title: $st('bot_position_risk_title'),
    content: $st('bot_position_risk_text'),
    cancelText: $st('button_cancel'),
    okText: $st('bot_position_risk_go'),
  });
