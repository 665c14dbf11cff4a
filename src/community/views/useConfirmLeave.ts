import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import type { Subscription } from 'rxjs';
import { askToLeave, type Loss } from './askToLeave';

/** Whoever leaves a page with something that was not sent is asked first. The question goes once it has been sent. */
export const useConfirmLeave = (isUnsent: boolean, loss?: Loss) => {
  const navigation = useNavigation();
  const asked = useRef<Subscription>(undefined);
  useEffect(() => {
    if (!isUnsent) asked.current?.unsubscribe();
  }, [isUnsent]);
  usePreventRemove(isUnsent, ({ data }) => {
    asked.current?.unsubscribe();
    asked.current = askToLeave(loss).subscribe((isLeft) => isLeft && navigation.dispatch(data.action));
  });
};
