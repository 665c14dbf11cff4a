import type { Period } from './questionAnswers';

const years = 5;

/** Half years are counted from the year 0. */
const startOf = (half: number) => Date.UTC(Math.floor(half / 2), (half % 2) * 6) / 1000;

/** Half years until now, between all the time before them and what is left of the current one. */
export const registrationPeriods = (now: number): Period[] => {
  const date = new Date(now);
  const currentHalf = date.getUTCFullYear() * 2 + Math.floor(date.getUTCMonth() / 6);
  const first = currentHalf - years * 2;
  const halves = Array.from({ length: currentHalf - first }, (_, index) => first + index);
  return [
    { start: 0, end: startOf(first) },
    ...halves.map((half) => ({ start: startOf(half), end: startOf(half + 1) })),
    { start: startOf(currentHalf), end: Math.floor(now / 1000) },
  ];
};
