import { useContext } from 'react';
import { useStr } from '@/base/texts/translate';
import { SheetAround } from './sheetAround';
import type { SheetAction } from './SheetFooter';

/** How buttons say that they do no more than leave. */
const leavingWords = ['button_cancel', 'trade_cancel', 'got_it_title', 'common_close', 'button_ok'] as const;

/**
 * What the cross beside a sheet's title does. There is none where a button at the foot leaves: each sheet shows one way out,
 * besides a swipe, a tap outside and the back button. `onClose` is for sheets that leave in a way of their own.
 */
export const useCloseAction = (
  onClose: (() => void) | undefined,
  foot: readonly SheetAction[],
): (() => void) | undefined => {
  const st = useStr();
  const { leave } = useContext(SheetAround);
  const words = new Set<string>(leavingWords.map((id) => st(id)));
  const isBelow = foot.some(
    ({ text, onPress }) => words.has(text) || (onPress !== undefined && onPress === onClose),
  );
  return isBelow ? undefined : (onClose ?? leave);
};
