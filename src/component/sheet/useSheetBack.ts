import { useContext, useEffect, useEffectEvent } from 'react';
import { SheetContext } from './sheetContext';

/**
 * Handles the back button and Escape while the sheet is in front. Without `onBack`, the sheet closes. Return false to pass the
 * event on.
 */
export const useSheetBack = (onBack: (() => unknown) | undefined) => {
  const { addBackHandler } = useContext(SheetContext);
  const handle = useEffectEvent(() => onBack?.() !== false);
  const hasHandler = onBack !== undefined;
  useEffect(() => (hasHandler ? addBackHandler(() => handle()) : undefined), [addBackHandler, hasHandler]);
};
