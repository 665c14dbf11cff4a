// Whoever opens a sheet of a running bot names it, and loads none of the others. The table of all sheets, `bot/sheets`, loads
// with the first one that opens. So it can't be imported here: it writes its type into this file, and comes at the start of the
// app.

/** `bot/sheets` adds itself as `table`: by this the compiler knows the names, and what each sheet takes. */
export interface LentSheets {}
type Sheets = LentSheets['table'];

let loadTable: (() => Promise<Sheets>) | undefined;

/** Called once, by `bot/area`. */
export const lendSheets = (load: () => Promise<Sheets>) => {
  loadTable = load;
};

/** Loads the code of one sheet, for `openLazySheet`. */
export const sheet = <Name extends keyof Sheets>(name: Name) =>
  (async () => {
    if (!loadTable) throw new Error('The way to the sheets comes with the start of the app');
    return (await loadTable())[name]();
  }) as Sheets[Name];
