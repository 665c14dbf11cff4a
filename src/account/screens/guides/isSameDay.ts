/** Whether two times, in milliseconds, fall on one day of the user's calendar. */
export const isSameDay = (one: number, other: number): boolean =>
  new Date(one).toDateString() === new Date(other).toDateString();
