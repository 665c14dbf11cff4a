import type { Figure } from '@/bot/card/BotFace';

/** A figure as the sheets about the end of a bot show it. */
export const closeRow = ({ title, value, unit, percent, tone }: Figure) => ({
  title,
  value: [value, unit, percent && `(${percent})`].filter(Boolean).join(' '),
  tone: tone === 'plain' ? undefined : tone,
});
