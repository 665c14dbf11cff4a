import type { Figure } from '@/bot/card/BotPresentation';

/** Converts a figure into a row of the sheets about closing a bot. */
export const toSheetRow = ({ title, value, unit, percent, tone }: Figure) => ({
  title,
  value: [value, unit, percent && `(${percent})`].filter(Boolean).join(' '),
  tone: tone === 'plain' ? undefined : tone,
});
