/** Filled by the table itself, `bot/sheets`: whoever opens a sheet knows what it takes, and imports none. */
export interface SheetTables {}

type Sheets = SheetTables['change'];

let lent: Sheets | undefined;

/** At the start of the app. */
export const lendSheets = (table: Sheets) => {
  lent = table;
};

export const sheets = (): Sheets => {
  if (!lent) throw new Error('The table of sheets comes with the start of the app');
  return lent;
};
