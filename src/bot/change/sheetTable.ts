/** Filled by the table itself, `bot/sheets`: whoever opens a sheet knows what it takes, and imports none. */
export interface SheetTables {}

type Sheets = SheetTables['change'];

let loadTable: (() => Promise<Sheets>) | undefined;

/** At the start of the app. The first page doesn't need the table. */
export const lendSheets = (load: () => Promise<Sheets>) => {
  loadTable = load;
};

/** The way to a sheet's code. */
export const sheet = <Name extends keyof Sheets>(name: Name) =>
  (async () => {
    if (!loadTable) throw new Error('The way to the sheets comes with the start of the app');
    return (await loadTable())[name]();
  }) as Sheets[Name];
