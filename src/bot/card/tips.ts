import { $st } from '@/base/texts/translate';
import type { Tip } from './BotPresentation';
import { type Pair, priceText } from './figureTexts';

/** `condition`: price that starts the bot, or 0 if no single price does. `action`: key of the action to offer. */
export const waitingTip = (condition: number, pair: Pair, action = 'startNow'): Tip => ({
  level: 'hint',
  text:
    condition > 0 ? $st('bot_card_waits', { price: priceText(condition, pair) }) : $st('bot_card_waits_some'),
  action,
});

export const pausedTip = (): Tip => ({ level: 'hint', text: $st('bot_card_paused'), action: 'resume' });
