import { useContext, useEffect, useEffectEvent } from 'react';
import { SheetAround } from './sheetAround';

/**
 * Decides what the back button does while its sheet is in front: that of phones and of browsers, and Escape. Without `onBack`,
 * the sheet closes. One that returns false leaves the step to what lies below.
 */
export const useSheetBack = (onBack: (() => unknown) | undefined) => {
  const { take } = useContext(SheetAround);
  const handle = useEffectEvent(() => onBack?.() !== false);
  const hasWay = onBack !== undefined;
  useEffect(() => (hasWay ? take(() => handle()) : undefined), [take, hasWay]);
};
