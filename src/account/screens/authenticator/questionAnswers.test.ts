import { expect, test } from 'vitest';
import { createQuestions, registrationPeriods, type ResetAnswers } from './questionAnswers';

const none: ResetAnswers = {
  nickname: '',
  coin: '',
  applicantId: '',
  otherContactType: '',
  contactAccount: '',
};

test.each<[Partial<ResetAnswers>, Record<string, string>]>([
  [{}, {}],
  [{ nickname: 'none' }, { nickname: '' }],
  [{ nickname: 'None ' }, { nickname: 'None ' }],
  [{ product: 'none', coin: 'BTC' }, { symbol: 'none' }],
  [{ product: 'grid' }, {}],
  [{ product: 'grid', coin: 'BTC' }, { symbol: 'grid:BTC' }],
  [{ contactAccount: 'me' }, {}],
  [{ contactType: 'Others' }, { contactType: 'Others' }],
  [
    { contactType: 'Others', otherContactType: 'Pigeon', contactAccount: 'me', period: { start: 1, end: 2 } },
    { registrationtime: '1_2', contactType: 'Pigeon', contactAccount: 'me' },
  ],
])('%j is sent as %j', (answers, expected) => {
  const records: { question: string; answer: string }[] = JSON.parse(
    createQuestions('a@b.c', { ...none, ...answers }),
  );
  expect(records.map(({ question, answer }) => [question, answer])).toEqual(
    Object.entries({ account: 'a@b.c', ...expected }),
  );
});

test('the periods follow each other without a gap, from the beginning until now', () => {
  const now = Date.UTC(2026, 7, 3);
  const periods = registrationPeriods(now);
  expect(periods).toHaveLength(12);
  expect(periods[0]).toEqual({ start: 0, end: Date.UTC(2021, 6) / 1000 });
  expect(periods.at(-1)).toEqual({ start: Date.UTC(2026, 6) / 1000, end: now / 1000 });
  for (const [index, { start }] of periods.slice(1).entries()) expect(periods[index]?.end).toBe(start);
});
