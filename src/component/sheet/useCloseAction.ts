import { useContext } from 'react';
import { useStr } from '@/base/texts/translate';
import { SheetContext } from './sheetAround';
import type { SheetAction } from './SheetFooter';

/** Labels of buttons that only close the sheet. */
const leavingWords = ['button_cancel', 'trade_cancel', 'got_it_title', 'common_close', 'button_ok'] as const;

/**
 * Action of the close button in the header. Undefined if a button in the footer closes the sheet: each sheet has one such button,
 * besides swipes, taps outside and the back button. `onClose` replaces the default action.
 */
export const useCloseAction = (
  onClose: (() => void) | undefined,
  foot: readonly SheetAction[],
): (() => void) | undefined => {
  const st = useStr();
  const { leave } = useContext(SheetContext);
  const words = new Set<string>(leavingWords.map((id) => st(id)));
  const isBelow = foot.some(
    ({ text, onPress }) => words.has(text) || (onPress !== undefined && onPress === onClose),
  );
  return isBelow ? undefined : (onClose ?? leave);
};
