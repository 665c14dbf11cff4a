import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Text for a stop that is already reached, or will be as soon as the bot starts. Users can set it all the same. */
export const endsNowText = (isWaiting = false) =>
  $st(isWaiting ? 'running_ends_at_once' : 'running_stop_profit_reached');

/** Asks whether to set a stop that is already reached, or will be as soon as the bot starts. `note`: what the stop does. */
export const confirmEndNow = (title: string, note: string | undefined, isWaiting = false) =>
  AlertOb({
    title,
    content: [endsNowText(isWaiting), note].filter(Boolean).join('\n\n'),
    okText: $st('bot_position_risk_go'),
  });
