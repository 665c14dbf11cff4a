/** The first month that has records. */
const first = { year: 2025, month: 5 };

/** All months up to that of a moment, as "2026-12", the latest last. */
export const monthsUntil = (time: number): string[] => {
  const months: string[] = [];
  for (
    let month = new Date(first.year, first.month);
    month.getTime() < time;
    month = new Date(month.getFullYear(), month.getMonth() + 1)
  )
    months.push(`${month.getFullYear()}-${String(month.getMonth() + 1).padStart(2, '0')}`);
  return months;
};
