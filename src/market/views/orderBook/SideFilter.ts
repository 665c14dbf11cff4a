/** Which side of a book is shown; both when there is none. */
export type SideFilter = 'buy' | 'sell' | undefined;
