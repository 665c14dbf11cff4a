import { usePatience } from '@/component/hooks/usePatience';
import { StaleNotice } from '@/component/list/StaleNotice';

/** Milliseconds: what comes at once needs no word. */
const patience = 2000;

interface Props {
  text: string;
  onRetry: () => void;
}

/** Says in a form what isn't known that its button waits for. That is asked for again anyway; a tap does so at once. */
export const WhyWaiting = ({ text, onRetry }: Props) => {
  const { isLate, waitOnceMore } = usePatience(patience);
  if (!isLate) return null;
  const retry = () => {
    waitOnceMore();
    onRetry();
  };
  return <StaleNotice isInForm text={text} onRetry={retry} />;
};
