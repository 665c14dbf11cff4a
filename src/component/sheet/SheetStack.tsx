import { sheetClosed, useSheets } from './appSheet';
import { SheetView } from './SheetView';

export const SheetStack = () =>
  useSheets().map(({ id, content, ...sheet }) => (
    <SheetView key={id} {...sheet} onClosed={() => sheetClosed(id)}>
      {content}
    </SheetView>
  ));
