import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import type { ShownStep } from './shownStep';

/** Whoever leaves the page before answering has given up. */
export const useCancelOnLeave = (step: ShownStep, cancel: () => void) => {
  const navigation = useNavigation();
  const leave = useEffectEvent(() => {
    // Only once the page has gone: the end of a session closes pages too.
    if (!step.isAnswered) setTimeout(cancel);
  });
  useEffect(() => navigation.addListener('beforeRemove', () => leave()), [navigation]);
};
