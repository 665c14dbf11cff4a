import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import type { ShownStep } from './shownStep';

/** What the user has confirmed is under way. Of a transaction, nothing is before all of its steps have passed. */
export const isUnderWay = ({ isAnswered, request }: ShownStep) => isAnswered && !request.transaction;

/** Whoever leaves the page has given up what isn't under way yet. */
export const useCancelOnLeave = (step: ShownStep, cancel: () => void) => {
  const navigation = useNavigation();
  const leave = useEffectEvent((way: string) => {
    // The next step takes the place of an answered one.
    const isNextStep = step.isAnswered && way === 'REPLACE';
    // Only once the page has gone: the end of a session closes pages too.
    if (!isNextStep && !isUnderWay(step)) setTimeout(cancel);
  });
  useEffect(
    () => navigation.addListener('beforeRemove', ({ data }) => leave(data.action.type)),
    [navigation],
  );
};
