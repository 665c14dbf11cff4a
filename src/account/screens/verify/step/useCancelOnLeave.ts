import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { type DisplayedStep, markAnswered, markClosed } from './displayedStep';

/**
 * Account operations, such as a sign-in, can't be cancelled while an answer is being processed. Transactions can: a withdrawal, for
 * example, is only sent after all steps.
 */
export const isTooLateToCancel = ({ isAnswered, request }: DisplayedStep) =>
  isAnswered && !request.transaction;

/** Call this before an unanswered page closes, if the session has to continue, or if the caller cancels it. */
export const keepSessionOnLeave = (step: DisplayedStep) => markAnswered(step);

/** For pages that verify the user, one step of a session each. Cancels the session when the user leaves, unless it is too late. */
export const useCancelOnLeave = (step: DisplayedStep, cancel: () => void) => {
  const navigation = useNavigation();
  const handleLeave = useEffectEvent((actionType: string) => {
    // The next step replaces this page.
    const isNextStep = step.isAnswered && actionType === 'REPLACE';
    markClosed(step);
    // Wait until the page has closed, as the end of a session closes pages too.
    if (!isNextStep && !isTooLateToCancel(step)) setTimeout(cancel);
  });
  useEffect(
    () => navigation.addListener('beforeRemove', ({ data }) => handleLeave(data.action.type)),
    [navigation],
  );
};
