/** The first month with records: June 2025. `month` starts at 0, as in `Date`. */
const firstMonth = { year: 2025, month: 5 };

/** All months from the first one to the given time, as "2026-12", in ascending order. */
export const monthsUntil = (time: number): string[] => {
  const months: string[] = [];
  for (
    let month = new Date(firstMonth.year, firstMonth.month);
    month.getTime() < time;
    month = new Date(month.getFullYear(), month.getMonth() + 1)
  )
    months.push(`${month.getFullYear()}-${String(month.getMonth() + 1).padStart(2, '0')}`);
  return months;
};
