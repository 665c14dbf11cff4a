import { sheetClosed, useSheets } from './appSheet';
import { SheetView } from './SheetView';

/** Shows all open sheets, one above the other. `SheetHost` loads it when the first one opens. */
export const SheetStack = () =>
  useSheets().map(({ id, content, ...sheet }) => (
    <SheetView key={id} {...sheet} onClosed={() => sheetClosed(id)}>
      {content}
    </SheetView>
  ));
