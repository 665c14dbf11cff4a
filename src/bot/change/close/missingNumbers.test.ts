import { beforeAll, expect, test } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { demoBots, findInventedTexts, latest } from '@/bot/read/demoBotsForTests';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { closingSheetOf } from './closingSheet';

beforeAll(() => setDependenciesForTests('http://127.0.0.1:9'));

/** All amounts in the closing sheet of a bot. */
const textsOf = (record: Data): string[] => {
  const bot = convertToExchangeOrder(record);
  if (!bot) return [];
  const price = latest(bot.symbol)?.latest ?? 0;
  const botWithProfit = calcGridOrderProfit(bot, price, { get: latest });
  const dollarPrice = latest(`${bot.quote}/USDT`)?.latest ?? 1;
  const { rows, options } = closingSheetOf(botWithProfit, {
    price,
    dollarPrice,
    spotFee: 0.001,
    spotTakerFee: 0.001,
    futuresFee: 0.0005,
  });
  return [
    ...rows.map(({ title, value, percent = '' }) => `${title}: ${value} ${percent}`),
    ...options.flatMap((mode) => mode.rows.map(({ title, value }) => `${mode.title}: ${title} ${value}`)),
  ];
};

/** Fields for which a missing value means "none". */
const optional = /\.(condition|share_ratio|profit_withdrawn|close_slippage)$/;

// Removes each numeric field of a running bot in turn: the amounts that depend on it must then read "--".
test.each([...demoBots].filter(([name]) => name.endsWith('open')))(
  '%s: the closing sheet shows no invented amount if a field is missing',
  (_, record) => expect(findInventedTexts(record, textsOf, optional)).toEqual([]),
);
