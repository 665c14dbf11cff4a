/** A single investment takes one change at a time. */
export const orderLockKey = (id: string) => `dual/${id}`;
