import { beforeAll, expect, test } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { demoBots, findInventedTexts, latest } from '@/bot/read/demoBotsForTests';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { presentationOf } from './presentations';
import { totalFigure } from './totalFigures';

// No server listens at this address: the cards only show the given records.
beforeAll(() => setDependenciesForTests('http://127.0.0.1:9'));

/** All texts on the card of a bot. */
const textsOf = (record: Data): string[] => {
  const bot = convertToExchangeOrder(record);
  if (!bot) return [];
  const botWithProfit = calcGridOrderProfit(bot, latest(bot.symbol)?.latest ?? 0, { get: latest });
  const presentation = presentationOf(botWithProfit);
  const total = totalFigure(botWithProfit);
  const figures = [...(total ? [total] : []), ...(presentation?.figures(botWithProfit) ?? [])];
  return [
    ...(presentation?.tags?.(botWithProfit) ?? []).map(({ text }) => text),
    ...figures.flatMap(({ title, value, percent }) => [`${title} ${value}`, percent ?? '']),
  ];
};

/** Fields for which a missing value means "none". */
const optional = /\.(condition|share_ratio)$/;

// Removes one number of the record after another. Texts that depend on it must then contain "--".
test.each([...demoBots])('%s: the card shows no invented value if a field is missing', (_, record) => {
  expect(findInventedTexts(record, textsOf, optional)).toEqual([]);
});
