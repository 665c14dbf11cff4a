import { useContext } from 'react';
import { useStr } from '@/base/texts/translate';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { SheetContext } from './sheetContext';

/** Labels of buttons that only close the sheet. */
const closeLabels = ['button_cancel', 'trade_cancel', 'got_it_title', 'common_close', 'button_ok'] as const;

/**
 * Action of the close button in a sheet's header: `onClose`, or by default one that closes the sheet. Undefined if the footer has
 * a button that closes the sheet, as a second one would be redundant.
 */
export const useCloseAction = (
  onClose: (() => void) | undefined,
  footerActions: readonly ButtonAction[],
): (() => void) | undefined => {
  const st = useStr();
  const { requestClose } = useContext(SheetContext);
  const closeTexts = new Set<string>(closeLabels.map((id) => st(id)));
  const hasCloseButton = footerActions.some(
    ({ text, onPress }) => closeTexts.has(text) || (onPress !== undefined && onPress === onClose),
  );
  return hasCloseButton ? undefined : (onClose ?? requestClose);
};
