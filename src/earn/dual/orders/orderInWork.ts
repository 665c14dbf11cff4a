/** What takes one change of an investment at a time that was made by hand. */
export const orderInWork = (id: string) => `dual/${id}`;
