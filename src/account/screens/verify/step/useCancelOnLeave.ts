import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { type DisplayedStep, markClosed } from './displayedStep';

/**
 * Whether the answer is being processed and can't be cancelled. In a transaction, which verifies a request before it is sent, the
 * user can cancel until all steps are completed.
 */
export const isAnswerProcessing = ({ isAnswered, request }: DisplayedStep) =>
  isAnswered && !request.transaction;

/** Cancels the session when the user leaves the page, unless the answer is already being processed. */
export const useCancelOnLeave = (step: DisplayedStep, cancel: () => void) => {
  const navigation = useNavigation();
  const handleLeave = useEffectEvent((actionType: string) => {
    // The next step replaces this page.
    const isNextStep = step.isAnswered && actionType === 'REPLACE';
    markClosed(step);
    // Wait until the page has closed, as the end of a session closes pages too.
    if (!isNextStep && !isAnswerProcessing(step)) setTimeout(cancel);
  });
  useEffect(
    () => navigation.addListener('beforeRemove', ({ data }) => handleLeave(data.action.type)),
    [navigation],
  );
};
