// Opens sheets of running bots by name, so that a page doesn't load the code of all sheets. The table of sheets, `bot/sheets`, is
// loaded with the first sheet. It can't be imported here, as this layer is below the sheets: it adds its type to this module, and
// `bot/area` registers a function that loads it.

/** Extended by `bot/sheets` with the property `table`, which has the names and parameters of all sheets. */
export interface SheetTable {}
type Sheets = SheetTable['table'];

let loadTable: (() => Promise<Sheets>) | undefined;

/** Called when the app starts, by `bot/area`. */
export const registerSheets = (load: () => Promise<Sheets>) => {
  loadTable = load;
};

/** Returns a function that loads the code of one sheet, for `openLazySheet`. */
export const sheet = <Name extends keyof Sheets>(name: Name) =>
  (async () => {
    if (!loadTable) throw new Error('The table of sheets is registered when the app starts');
    return (await loadTable())[name]();
  }) as Sheets[Name];
