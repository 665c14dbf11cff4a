import { lazy, Suspense } from 'react';
import { useSheets } from './appSheet';

const SheetStack = lazy(() => import('./SheetStack'));

/** The place above the pages where sheets appear. Their machinery is loaded with the first sheet. */
export const SheetHost = () =>
  useSheets().length > 0 && (
    <Suspense>
      <SheetStack />
    </Suspense>
  );
