/** What takes one change of an investment at a time that was made by hand. */
export const orderLockKey = (id: string) => `dual/${id}`;
