import { expect, test } from 'vitest';
import { createQuestions, registrationPeriods, type ResetAnswers } from './questionAnswers';

const emptyAnswers: ResetAnswers = {
  nickname: '',
  coin: '',
  applicantId: '',
  otherContactType: '',
  contactAccount: '',
};

test.each<[Partial<ResetAnswers>, Record<string, string>]>([
  [{}, {}],
  // Users without a nickname answer "none", which is sent as an empty text.
  [{ nickname: 'none' }, { nickname: '' }],
  // With a space, the answer counts as a nickname.
  [{ nickname: 'None ' }, { nickname: 'None ' }],
  // `symbol` needs a product and a coin, or the product "none". `contactAccount` needs a contact type.
  [{ product: 'none', coin: 'BTC' }, { symbol: 'none' }],
  [{ product: 'grid' }, {}],
  [{ product: 'grid', coin: 'BTC' }, { symbol: 'grid:BTC' }],
  [{ contactAccount: 'me' }, {}],
  [{ contactType: 'Others' }, { contactType: 'Others' }],
  [
    { contactType: 'Others', otherContactType: 'Pigeon', contactAccount: 'me', period: { start: 1, end: 2 } },
    { registrationtime: '1_2', contactType: 'Pigeon', contactAccount: 'me' },
  ],
])('sends the answers %j as %j', (answers, expected) => {
  const records: { question: string; answer: string }[] = JSON.parse(
    createQuestions('a@b.c', { ...emptyAnswers, ...answers }),
  );
  expect(records.map(({ question, answer }) => [question, answer])).toEqual(
    Object.entries({ account: 'a@b.c', ...expected }),
  );
});

test('the periods have distinct month ranges', () => {
  const periods = registrationPeriods(new Date(2026, 7, 3).getTime());
  const monthOf = (time: number) => new Date(time * 1000).toLocaleDateString('sv').slice(0, 7);
  const ends = periods.map(({ end }) => monthOf(end));
  const starts = periods.map(({ start }) => monthOf(start));
  // Ten half-years, and an open period before and after them.
  expect(periods).toHaveLength(12);
  // Expected: before 2021-07, 2021-07 ~ 2021-12, 2022-01 ~ 2022-06, …, 2026-01 ~ 2026-06, after 2026-06.
  expect(ends.slice(0, 3)).toEqual(['2021-07', '2021-12', '2022-06']);
  expect(starts.slice(1, 3)).toEqual(['2021-07', '2022-01']);
  expect([starts.at(-2), ends.at(-2), starts.at(-1)]).toEqual(['2026-01', '2026-06', '2026-06']);
});
