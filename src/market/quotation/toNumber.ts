/** A figure of a push, read as quickly as they come. A missing one is not a number, and never 0. */
export const toNumber = (figure: unknown): number => Number(figure ?? Number.NaN);
