const session = { trade: [{ start: '09:30', end: '16:00' }] };

/** When stocks are traded, in the zone of their exchange. */
export const stockHours = {
  tz: 'UTC-5',
  weeks: { mon: session, tue: session, wed: session, thu: session, fri: session },
};

export const areStocksTraded = (time: number): boolean => {
  const date = new Date(time - 5 * 3_600_000);
  const clock = date.toISOString().slice(11, 16);
  const isWeekday = date.getUTCDay() % 6 !== 0;
  return isWeekday && clock >= '09:30' && clock < '16:00';
};
