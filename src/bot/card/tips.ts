import { $st } from '@/base/texts/translate';
import { ConditionDirectionStatus } from '@/bot/terms';
import { coinName } from '@/market/pair/coinName';
import type { Tip } from './BotPresentation';
import { type Pair, priceText } from './figureTexts';

const { UP, DOWN } = ConditionDirectionStatus;
const directionTexts = new Map<string | undefined, 'up' | 'down'>([
  [UP, 'up'],
  [DOWN, 'down'],
]);

const waitingText = (condition: number, pair: Pair, direction?: string): string => {
  if (!(condition > 0)) return $st('bot_card_waits_some');
  const price = priceText(condition, pair);
  const name = directionTexts.get(direction);
  if (!name) return $st('bot_card_waits', { price });
  const values = { base: coinName(pair.base), price, quote: coinName(pair.quote) };
  return $st(`bot.mtg.futures.condition.trigger.${name}.title`, values);
};

interface Waiting {
  /** Key of the action that the card offers, such as to start the bot now. */
  action?: string;
  /** Whether the price must rise or fall to the condition: a `ConditionDirectionStatus`, if the record has one. */
  direction?: string;
}

/** Notice on the card of a bot that waits for a price to start. `condition`: that price, or 0 if no single price starts the bot. */
export const waitingTip = (
  condition: number,
  pair: Pair,
  { action = 'startNow', direction }: Waiting = {},
): Tip => ({ level: 'hint', text: waitingText(condition, pair, direction), action });

export const pausedTip = (): Tip => ({ level: 'hint', text: $st('bot_step_paused'), action: 'resume' });
