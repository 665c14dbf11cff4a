import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import type { Subscription } from 'rxjs';
import { confirmLeave, type LeaveWarning } from './confirmLeave';

/** Asks before the user leaves a page with unsent content. The dialog closes as soon as the content has been sent. */
export const useConfirmLeave = (isUnsent: boolean, warning?: LeaveWarning) => {
  const navigation = useNavigation();
  const dialog = useRef<Subscription>(undefined);
  useEffect(() => {
    if (!isUnsent) dialog.current?.unsubscribe();
  }, [isUnsent]);
  usePreventRemove(isUnsent, ({ data }) => {
    dialog.current?.unsubscribe();
    dialog.current = confirmLeave(warning).subscribe(
      (isConfirmed) => isConfirmed && navigation.dispatch(data.action),
    );
  });
};
