import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { type DisplayedStep, markClosed } from './displayedStep';

/**
 * Whether the user's answer, such as a code, is being processed and can't be cancelled. It can if the step has a `transaction`: a
 * withdrawal, for example, is only sent after all steps, so the user can still cancel between them.
 */
export const isAnswerProcessing = ({ isAnswered, request }: DisplayedStep) =>
  isAnswered && !request.transaction;

/**
 * For pages that verify the user, one step of a session each. Cancels the session when the user leaves the page, unless the answer
 * is already being processed.
 */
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
